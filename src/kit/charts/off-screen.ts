import { withFastMode } from "./fast-mode";
import { withHarmlessTexts } from "./harmless";
import { Highcharts, type Options } from "./library";
import { applyChartTheme } from "./theme";

/** The library's own export would draw the chart a second time, and a report can have hundreds. */
interface Exportable {
  /** Replaces what only a page understands, such as its style variables. */
  exporting: { getChartHTML(): string };
}

/** The drawing of a chart that is on no screen, so many pixels wide and high. */
export function drawOffScreen(described: Options, width: number, height: number): string {
  const options = withHarmlessTexts(described);
  applyChartTheme();
  // Texts can be measured only on the page.
  const place = document.body.appendChild(document.createElement("div"));
  place.style.cssText = "position: fixed; top: -9999px; contain: layout";
  try {
    const chart = Highcharts.chart(place, {
      ...options,
      chart: {
        ...options.chart,
        width,
        height,
        backgroundColor: "#ffffff",
        forExport: true,
      } as Options["chart"],
      accessibility: { enabled: false },
      series: withFastMode(options).map((one) => ({ ...one, animation: false, enableMouseTracking: false })),
    });
    (chart as unknown as Exportable).exporting.getChartHTML();
    const drawing = new XMLSerializer().serializeToString(place.querySelector("svg")!);
    chart.destroy();
    return drawing;
  } finally {
    place.remove();
  }
}
