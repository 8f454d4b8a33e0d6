// Runs in the browser that kit.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Highcharts } from "@/kit/charts/library";

const points = Array.from({ length: 100_000 }, (_, index): [number, number] => [
  1_700_000_000_000 + index * 30_000,
  Math.sin(index / 500) * 40 + (index % 97) / 10,
]);

function inNewPlace(draw: (place: HTMLElement) => () => void) {
  const place = document.body.appendChild(document.createElement("div"));
  const remove = draw(place);
  remove();
  place.remove();
}

const drawn = {
  kit: () =>
    inNewPlace((place) => {
      const root = createRoot(place);
      const config = { chart: { type: "area" }, xAxis: { type: "datetime" } };
      flushSync(() =>
        root.render(<GraphHighcharts graphData={{ config, series_data: [{ data: points }] }} />),
      );
      return () => flushSync(() => root.unmount());
    }),
  library: () =>
    inNewPlace((place) => {
      const series = [{ type: "area" as const, data: points }];
      const chart = Highcharts.chart(place, { xAxis: { type: "datetime" }, series });
      return () => chart.destroy();
    }),
};

export type Drawn = keyof typeof drawn;
Object.assign(globalThis, { drawn });
