import { onBrandChange, themeValue } from "@/kit/theme/brand";
import { Highcharts, type Options } from "./library";

/** What a screen reader says; charts rarely have a title of their own. */
const spoken = {
  lang: {
    locale: "en-GB",
    accessibility: {
      defaultChartTitle: "{#each chart.series}{#unless @first}, {/unless}{name}{/each}",
      chartContainerLabel: "Chart: {title}",
    },
  },
  accessibility: {
    landmarkVerbosity: "disabled" as const,
    point: { valueDecimals: -1 },
    screenReaderSection: {
      beforeChartFormat:
        "<div>{typeDescription}</div><div>{xAxisDescription}</div><div>{yAxisDescription}</div>",
    },
  },
};

/**
 * The library's own steps, and some between them: without these a month's days touch each other, as do seconds.
 * None is shorter, or a value that stands alone would have its time told to the millisecond.
 */
const timeSteps: [string, number[] | null][] = [
  ["second", [1, 2, 3, 4, 5, 6, 10, 15, 20, 30]],
  ["minute", [1, 2, 5, 10, 15, 30]],
  ["hour", [1, 2, 3, 4, 6, 8, 12]],
  ["day", [1, 2, 4]],
  ["week", [1, 2]],
  ["month", [1, 2, 3, 4, 6]],
  ["year", null],
];

const seriesColours = [1, 2, 3, 4, 5, 6, 7, 8] as const;

/** How charts look where a description says nothing. The library mixes its own shades, so it needs values. */
function chartTheme(): Options {
  const text = themeValue("--text");
  const quiet = themeValue("--textQuiet");
  const line = themeValue("--line");
  const small = { color: quiet, fontSize: themeValue("--sizeCaption") };
  const axis = { lineColor: line, tickColor: line, gridLineColor: line, labels: { style: small } };
  return {
    // Without the style sheet (in unit tests) the library's own colours serve.
    ...(text && { colors: seriesColours.map((number) => themeValue(`--series${number}`)) }),
    // A phone in dark mode would get light text on our white cards.
    palette: { colorScheme: "light" },
    chart: {
      animation: false,
      backgroundColor: "transparent",
      // As one list: a side by its own name would outdo the lists of charts that need all room.
      spacing: [10, 10, 8, 10],
      style: { fontFamily: themeValue("--fontFamily") },
      // On a low chart its usual place would hide half of the curve.
      zooming: { resetButton: { position: { x: 0, y: -10 } } },
    },
    title: { text: "", style: { color: text, fontSize: themeValue("--sizeLarge") } },
    xAxis: {
      ...axis,
      tickLength: 5,
      labels: { style: small, distance: 9 },
      title: { style: small, margin: 2 },
      units: timeSteps,
      tickPixelInterval: 80,
    },
    // With more a scale of few degrees grows by half.
    yAxis: { ...axis, minPadding: 0.02, maxPadding: 0.02, title: { text: "", style: small } },
    // Columns as wide as the longest name would need a line for each on a phone.
    legend: {
      alignColumns: false,
      itemDistance: 12,
      margin: 6,
      padding: 4,
      itemStyle: { color: text, fontSize: themeValue("--sizeCaption"), fontWeight: "normal" },
    },
    tooltip: {
      backgroundColor: themeValue("--surface"),
      borderColor: line,
      borderWidth: 1,
      borderRadius: 8,
      style: { color: text, fontSize: themeValue("--sizeCaption") },
    },
    // On a phone a month's columns are a few pixels wide: none of them goes to a white border.
    plotOptions: { column: { borderWidth: 0, groupPadding: 0.15, pointPadding: 0.05, maxPointWidth: 64 } },
    credits: { enabled: false },
    exporting: { enabled: false, fallbackToExportServer: false },
    lang: spoken.lang,
    accessibility: {
      ...spoken.accessibility,
      keyboardNavigation: { focusBorder: { style: { color: themeValue("--brandStrong") } } },
    },
  };
}

let isCurrent = false;
onBrandChange(() => (isCurrent = false));

/** Called before a chart is drawn: when this file is read, the style sheet may not be there yet. */
export function applyChartTheme() {
  if (!isCurrent) Highcharts.setOptions(chartTheme());
  isCurrent = true;
}
