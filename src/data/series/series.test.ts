import { describe, expect, test } from "vitest";
import type { ThingDataRow } from "../records";
import {
  buildAggregatedGraphSeries,
  buildRawGraphSeries,
  buildSeriesOnlyWithRows,
  getVisualizableParameters,
  inHours,
} from ".";
import { setUserZone } from "../time";

const rowsOf = (values: [time: number, value: unknown][]) =>
  values.map(([time, fuel]) => ({ thing_id: 5, time, parameter_values: { fuel } }) as ThingDataRow);

describe("raw series", () => {
  const rows = rowsOf([
    [100, "1.5"],
    [160, "NA"],
    [170, undefined],
  ]);
  test("one point per row between the ends of the window", () => {
    expect(buildRawGraphSeries(rows, [5, 6], ["fuel"], 60, 200)).toEqual({
      5: {
        fuel: [
          [60_000, null],
          [100_000, 1.5],
          [160_000, null],
          [170_000, null],
          [200_000, null],
        ],
      },
      6: {
        fuel: [
          [60_000, null],
          [200_000, null],
        ],
      },
    });
    expect(buildRawGraphSeries(rows.slice(0, 1), [5], ["fuel"])).toEqual({ 5: { fuel: [[100_000, 1.5]] } });
  });
});

describe("aggregated series", () => {
  const sums = rowsOf([
    [0, { sum: 4, avg: 0 }],
    [7200, { sum: "6" }],
    // too late for its bucket
    [7300, { sum: 9 }],
  ]);
  const plain = rowsOf([
    [0, 4],
    [7200, 0],
  ]);
  const ends = rowsOf([[3600, { snapshot: "7.5" }]]);

  test.each([
    ["sum", sums, "sum", 0, 10_800, [4, null, 6]],
    ["list of one name", sums, ["sum"], 0, 10_800, [4, null, 6]],
    ["a measured 0 is no gap", sums, "avg", 0, 3600, [0]],
    ["a plain 0 is one", plain, "snapshot", 0, 10_800, [4, null, null]],
    ["a plain value is no average", plain, "avg", 0, 3600, [null]],
    ["snapshot among the attributes", ends, "snapshot", 0, 7200, [null, 7.5]],
    ["counted from the window's start", sums, "sum", 1200, 9000, [null, 6, null]],
    ["part of a bucket at the end", sums, "sum", 0, 7201, [4, null, 6]],
    ["a window the wrong way round", sums, "sum", 7200, 0, []],
  ] as const)("%s", (_, rows, aggregation, from, upto, values) => {
    const series = buildAggregatedGraphSeries(rows, [5], ["fuel"], from, upto, 3600, aggregation);
    expect(series[5].fuel).toEqual(values.map((value, index) => [(from + index * 3600) * 1000, value]));
  });

  test("without rows there are gaps, or no series at all", () => {
    const window = [[5], ["fuel"], 0, 3600, 3600, "sum"] as const;
    expect(buildAggregatedGraphSeries(null, ...window)).toEqual({ 5: { fuel: [[0, null]] } });
    expect(buildSeriesOnlyWithRows([], ...window)).toEqual({});
    expect(buildSeriesOnlyWithRows(sums, ...window)).toEqual({ 5: { fuel: [[0, 4]] } });
    expect(buildAggregatedGraphSeries(sums, "all", ["fuel"], 0, 3600, 3600, "sum")).toEqual({});
  });

  test("rows without values are gaps", () => {
    const odd = [{ thing_id: 5, time: 0 }, null] as unknown as ThingDataRow[];
    expect(buildAggregatedGraphSeries(odd, [5], ["fuel"], 0, 3600, 3600, "sum")[5].fuel).toEqual([[0, null]]);
  });
});

test("run time is drawn in hours, and a gap stays one", () => {
  const points = inHours([
    [0, 5400],
    [1000, null],
    [2000, 0],
  ]);
  expect(points.map(([, hours]) => hours)).toEqual([1.5, null, 0]);
});

test("lists what may be drawn of the chosen things, once", () => {
  const fuel = { key: "fuel", name: "Fuel", allowed_visualizations: ["raw", "avg"] };
  const load = { key: "load", name: "Load", allowed_visualizations: ["raw"] };
  const things = [
    { id: 1, name: "One", category: 18, parameters: [{ key: "temp", name: "temp" }, fuel] },
    { id: 2, name: "Two", category: 18, parameters: [{ ...fuel, name: "Level" }, load] },
    { id: 3, name: "Three", category: 18 },
  ];
  expect(getVisualizableParameters(things, [1, 2, 3, 4], "raw")).toEqual({
    parametersArray: [fuel, load],
    parametersKeyArray: ["fuel", "load"],
  });
  const none = { parametersArray: [], parametersKeyArray: [] };
  expect(getVisualizableParameters(things, [1], "sum")).toEqual(none);
  expect(getVisualizableParameters(null, null, "raw")).toEqual(none);
});

test.each([
  ["Europe/London", "2026-03-28T00:00Z", "2026-03-29T00:00Z", "2026-03-29T23:00Z"],
  // It begins at one o'clock.
  ["Africa/Cairo", "2027-04-29T22:00Z", "2027-04-30T21:00Z", "2027-05-01T21:00Z"],
])("in %s, a day on which the clocks change keeps its own bucket", (zone, ...starts) => {
  setUserZone(zone);
  const days = starts.map((day) => Date.parse(day) / 1000);
  const rows = rowsOf(days.map((day, index) => [day, { sum: index + 1 }]));
  const series = buildAggregatedGraphSeries(rows, [5], ["fuel"], days[0]!, days[2]! + 3600, 86_400, "sum");
  expect(series[5]!.fuel).toEqual(days.map((day, index) => [day * 1000, index + 1]));
  setUserZone("UTC");
});
