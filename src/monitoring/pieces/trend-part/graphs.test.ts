import { expect, test } from "vitest";
import { withFastMode } from "@/kit/charts/fast-mode";
import { graphOptions } from "@/kit/charts/graph-data";
import { Highcharts, type Options } from "@/kit/charts/library";
import { applyChartTheme } from "@/kit/charts/theme";
import { levelChart, type TrendChart } from "./description";
import { trendGraph } from "./graphs";

const thing = { id: 7, name: "Meter", category: 77 };
const look = { title: "Date", height: 150 };

test.each([
  [0, "Down"],
  [1, "Up"],
  // Of a day with an outage of two hours.
  [0.917, "91.70 %"],
])("an availability of %d reads %s", (value, text) => {
  const chart = levelChart("Availability", "avl_st", { name: "Availability", words: ["Down", "Up"] });
  const { config, series_data } = trendGraph(thing, chart, { avl_st: [[0, value]] }, look);
  const [{ tooltip }] = series_data as [{ tooltip: { pointFormatter(this: { y: number }): string } }];
  expect(tooltip.pointFormatter.call({ y: value })).toContain(`Availability: </td><td><b>&nbsp;${text}<`);
  const { tickPositions, labels } = config!.yAxis as {
    tickPositions: number[];
    labels: { formatter(mark: { value: number }): string };
  };
  expect(tickPositions.map((mark) => labels.formatter({ value: mark }))).toEqual(["Down", "Up"]);
});

test("a week of states has no reading that stands for several: a machine with short pauses would be off", () => {
  const chart = levelChart("On/Off", "mc_st", { words: ["Off", "On"] });
  const readings = Array.from({ length: 10_080 }, (_, minute): [number, number] => [
    minute * 60_000,
    Number(minute % 25 < 20),
  ]);
  const { config, series_data } = trendGraph(thing, chart, { mc_st: readings }, look);
  const series = withFastMode({ ...graphOptions(config), series: series_data as Options["series"] });
  expect(series[0]).not.toHaveProperty("dataGrouping");
});

test.each([
  ["Temperature - Chamber", "Temperature"],
  ["L-N Voltage", "L-N Voltage"],
])("the line of %j is called %j", (name, shown) => {
  const meter = { ...thing, parameters: [{ key: "volt", name }] };
  expect(trendGraph(meter, levelChart("", "volt"), { volt: [[0, 1]] }, look).series_data).toMatchObject([
    { name: shown },
  ]);
});

test("sums of another sort have an axis of their own, and running is told in hours", () => {
  const truck = { ...thing, parameters: [{ key: "distance", name: "Distance", unit: "km" }] };
  const chart: TrendChart = {
    title: "",
    series: [
      { key: "calculated_runhour", kind: "sum", name: "Runhour", isDuration: true, axis: "Hours" },
      { key: "distance", kind: "sum", axis: "Way" },
    ],
  };
  const points: Record<string, [number, number][]> = { distance: [[0, 40]], calculated_runhour: [[0, 5400]] };
  const { config, series_data } = trendGraph(truck, chart, points, look);
  expect(series_data).toMatchObject([
    { name: "Runhour", type: "column", data: [[0, 1.5]], yAxis: 0 },
    { name: "Distance", type: "column", data: [[0, 40]], yAxis: 1, tooltip: { valueSuffix: " km" } },
  ]);
  expect(config!.yAxis).toMatchObject([{ title: { text: "Hours" } }, { title: { text: "Way" } }]);
});

test("a day's only column stands over its day, not over a time", () => {
  const chart = levelChart("Runhour", "calculated_runhour", { kind: "sum", isDuration: true });
  const { config, series_data } = trendGraph(thing, chart, { calculated_runhour: [[0, 3600]] }, look);
  const place = document.createElement("div");
  applyChartTheme();
  Highcharts.chart(place, { ...graphOptions(config), series: series_data as Options["series"] });
  expect(place.querySelector(".highcharts-xaxis-labels")!.textContent).toMatch(/1 Jan$/);
});
