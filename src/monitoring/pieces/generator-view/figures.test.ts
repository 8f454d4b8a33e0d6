import { beforeEach, describe, expect, it } from "vitest";
import type { AggregateRecord, LiveBucket } from "@/data/live";
import type { Thing, ThingParameter } from "@/data/records";
import { setUserZone } from "@/data/time";
import { withFastMode } from "@/kit/charts/fast-mode";
import { graphOptions } from "@/kit/charts/graph-data";
import type { Options } from "@/kit/charts/library";
import { lastValuesTitle, momentsGraph } from "./clock";
import { criticalFigures } from "./critical/days";
import { criticalGraphs } from "./critical/graphs";
import { getGensetStatusParams } from "./genset-status/params";
import { readingsOf } from "./readings";
import { runGraph } from "./run-graphs";
import { namedRunFigures, shownRunFigures } from "./run-figures";
import { fuelPoints, runPoints, withLiveData, type Span } from "./today/span";
import { daysGraph, readingsGraph } from "./trends/graphs";
import { generatorTrends, trendOf } from "./trends/offered";

const units = { hours: "Hrs", fuel: "L", energy: "kWh", rpm: "RPM" };
const thingWith = (parameters: (string | ThingParameter)[], details: Thing["thing_details"] = {}): Thing => ({
  id: 7,
  name: "Generator",
  category: 18,
  parameters: parameters.map((one) => (typeof one === "string" ? { key: one, name: one } : one)),
  thing_details: details,
});

beforeEach(() => setUserZone("UTC"));

describe("what runs came to", () => {
  const sum = { seconds: 450_240, fuel: 30, energy: 90, energyWithFuel: 80, fuelWithEnergy: 20, load: 52.5 };
  const all = {
    rnhr: "125 : 04 Hrs",
    enrg: "90.00 kWh",
    fuel_consumption: "30.00 L",
    fuel_consumption_per_enrg: "0.25 L/kWh",
    enrg_per_fuel_consumption: "4.00 kWh/L",
    load_percentage: "52.50 %",
  };
  const { rnhr, enrg, fuel_consumption, load_percentage } = all;
  it.each([
    ["a set with all sensors", thingWith(["fuel"]), all],
    ["one that only counts its fuel", thingWith(["fuel_consume"]), all],
    ["one without fuel", thingWith(["rpm"]), { rnhr, enrg, load_percentage }],
    [
      "a mechanical one with a tank sensor",
      thingWith(["fuel"], { dg_parameter_type: "mechanical" }),
      { rnhr, fuel_consumption },
    ],
    ["a mechanical one", thingWith(["rpm"], { dg_parameter_type: "mechanical" }), { rnhr }],
  ])("%s tells what it measures", (_name, thing, expected) => {
    const figures = namedRunFigures(shownRunFigures(thing), sum, units);
    expect(Object.fromEntries(figures.map(({ key, value }) => [key, value]))).toEqual(expected);
  });

  it("has no ratio without the other side, and none at all for what is unknown", () => {
    const texts = (more: object) =>
      namedRunFigures(shownRunFigures(thingWith(["fuel"])), { seconds: 0, ...more }, units).map(
        ({ value }) => value,
      );
    expect(texts({ fuel: 0, energy: 5 }).slice(3, 5)).toEqual(["0.00 L/kWh", "NA"]);
    expect(texts({ fuel: null, energy: 5 }).slice(3, 5)).toEqual(["NA", "NA"]);
    expect(texts({})).toEqual(["00 : 00 Hrs", "NA", "NA", "NA", "NA", "NA"]);
  });
});

it("days without energy leave gaps in what a litre gave", () => {
  const row = (time: number, fuel: number, energy: number) => ({
    thing_id: 7,
    time,
    parameter_values: { fuel_consumption: { sum: fuel }, enrg: { sum: energy } },
  });
  const rows = [row(0, 10, 40), row(86_400, 2, 0)];
  const thing = thingWith(["fuel"]);
  const subject = { thing, units, clock: {}, options: { figures: shownRunFigures(thing) } };
  const graphs = criticalGraphs({ rows, range: [0, 3 * 86_400 - 1] }, subject);
  const values = (graph: typeof graphs.composite | undefined) =>
    (graph!.series_data![0] as { data: number[][] }).data.map(([, value]) => value);
  expect(values(graphs.fuelPerEnergy)).toEqual([0.25, null, null]);
  expect(values(graphs.energyPerFuel)).toEqual([4, 0, null]);
});

it.each([
  ["over all the time that it ran", ["load_percentage"], "hours", 2, "20.00 %"],
  ["with all days alike that tell of one", ["load_percentage"], "days", 3, "70.00 %"],
  ["of no days", ["load_percentage"], "hours", 0, "0.00 %"],
  ["of a set that doesn't measure it", [], "hours", 3, "0.00 %"],
] as const)("the mean load %s", (_name, parameters, loadWeighedBy, days, expected) => {
  const loads = [
    [3600, 80],
    [10_800, undefined],
    [1000, 60],
  ] as const;
  const rows = loads.slice(0, days).map(([sum, avg], day) => ({
    thing_id: 7,
    time: day * 86_400,
    parameter_values: { calculated_runhour: { sum }, load_percentage: { avg } },
  }));
  const options = { figures: ["load_percentage"], loadWeighedBy } as const;
  const subject = { thing: thingWith([...parameters]), units, clock: {}, options };
  const [load] = criticalFigures({ rows, range: [0, 3 * 86_400 - 1] }, subject);
  expect(load!.value).toBe(expected);
});

it("seconds of running are drawn as the hours that their axis tells", () => {
  const key = "calculated_runhour";
  const trend = trendOf({ key, name: key, unit: "s" }, { summed: [key], columns: [key] });
  const rows = [{ thing_id: 7, time: 0, parameter_values: { [key]: { sum: 5400, avg: 30 } } }];
  const graph = daysGraph({ trend, thing: thingWith([key]), clock: {} }, { rows, range: [0, 86_399] });
  expect([trend.unit, graph.series_data]).toMatchObject(["Hr", [{ type: "column", data: [[0, 1.5]] }]]);
});

it.each([
  ["mt_energy", 103],
  ["ga_energy", 5120],
])("the day of %s is its sum for some keys alone", (key, value) => {
  const thing = thingWith([{ key, name: key, allowed_visualizations: ["raw", "cumulative"] }]);
  const rows = [{ thing_id: 7, time: 0, parameter_values: { [key]: { sum: 103, avg: 5120 } } }];
  const [trend] = generatorTrends(thing);
  const graph = daysGraph({ trend: trend!, thing, clock: {} }, { rows, range: [0, 86_399] });
  expect(graph.series_data).toMatchObject([{ data: [[0, value]] }]);
});

it("phases come first, then what the platform allows, and last the rest of a cabin's values", () => {
  const drawn = (key: string, more: Partial<ThingParameter> = {}): ThingParameter => ({
    key,
    name: key.toUpperCase(),
    allowed_visualizations: ["raw"],
    ...more,
  });
  const thing = thingWith([
    drawn("rm_temp", { allowed_visualizations: [] }),
    drawn("bts_load", { allowed_visualizations: [] }),
    drawn("temp", { unit: "°C" }),
    drawn("gvol_r", { unit: "V" }),
    drawn("volt", { unit: "V" }),
    drawn("mc_st"),
    drawn("oil", { type: "fault" }),
    drawn("hidden", { allowed_visualizations: [] }),
    drawn("bts_volt"),
  ]);
  const trends = generatorTrends(thing);
  expect(trends.map(({ name, unit, lines }) => [name, unit, lines.map(({ key }) => key).join()])).toEqual([
    ["Generator L-N Voltage", "V", "volt,gvol_r"],
    ["TEMP", "°C", "temp"],
    ["BTS_VOLT", "", "bts_volt"],
    ["BTS_LOAD", "", "bts_load"],
    ["RM_TEMP", "", "rm_temp"],
  ]);
});

it("a run chart of a week leaves out readings that it has no room for, but no start and no stop", () => {
  const readings = Array.from({ length: 20_160 }, (_, place): [number, number] => [
    place * 30_000,
    Number(place !== 10_001),
  ]);
  const { config, series_data } = runGraph(readings, { title: "", height: 180, clock: {} });
  const series = withFastMode({ ...graphOptions(config), series: series_data as Options["series"] });
  expect(series[0]).not.toHaveProperty("dataGrouping");
  const { data } = series[0] as { data: typeof readings };
  expect(data.length).toBeLessThan(5000);
  expect(data).toEqual(expect.arrayContaining(readings.slice(10_000, 10_003)));
});

it.each([
  [undefined, "%I:%M %p"],
  ["%A, ", "%A, %l:%M %p"],
])("a tooltip's time is written as in texts, unless a day stands before it: %s", (day, xDateFormat) => {
  const look = { title: "Day", height: 100, clock: { time_format: "12_hr" }, day } as const;
  expect(momentsGraph(look, []).config?.tooltip).toMatchObject({ xDateFormat });
});

it.each([
  [0, "Last values"],
  [Date.parse("2026-03-10T14:07Z") / 1000, "Last values (10 Mar 2026, 02:07 PM)"],
])("the values of a machine that was last heard of at %d are headed %s", (time, title) => {
  expect(lastValuesTitle({ thing_id: 7, time, data: {} }, { time_format: "12_hr" })).toBe(title);
});

describe("today", () => {
  const thing = thingWith(["fuel", "fuel_raw"], { capacity: "200" });
  const keys = ["mc_st", "fuel", "fuel_raw"];
  const span: Span = { range: [0, 86_399], period: 3600, rows: [], readings: readingsOf([], 7, keys) };
  const nothing: LiveBucket = { raw_data: [], hr_data: [], day_data: [], event_data: [] };
  const message = (time: number, mc_st: number, level: number) => ({
    thing_id: 7,
    time,
    data: { mc_st, fuel: level, fuel_raw: level },
  });

  it("goes on live from its first moment, and shows when the set stops", () => {
    const raw_data = [message(60, 1, 50), message(120, 0, 130)];
    const later = withLiveData(span, { ...nothing, raw_data }, 7);
    const values = (points: (number | null)[][]) =>
      points.filter(([, value]) => value !== null).map(([, value]) => value);
    expect(values(runPoints(later, thing))).toEqual([1, 0]);
    // More than a full tank is a full tank.
    expect(values(fuelPoints(later, thing, "sensor"))).toEqual([100, 200]);
  });

  it("takes the newest values of an hour in place of those before, and keeps what isn't told anew", () => {
    const hour = (data: AggregateRecord["data"]) => ({ thing_id: 7, time: 3600, data });
    const fuel = { fuel_consumption: { sum: 7 } };
    const first = withLiveData(span, { ...nothing, hr_data: [hour({ enrg: { sum: 1 }, ...fuel })] }, 7);
    expect(withLiveData(first, { ...nothing, hr_data: [hour({ enrg: { sum: 2 } })] }, 7).rows).toEqual([
      { thing_id: 7, time: 3600, parameter_values: { enrg: { sum: 2 }, ...fuel } },
    ]);
  });
});

it("a controller's codes become words, and unknown ones are left out", () => {
  const thing = thingWith([
    "gcu_mode",
    "mn_hlth_st",
    "gt_brkr_st",
    { key: "amb_temp", name: "Ambient", unit: "m3" },
    { key: "gt_load_st", name: "Generator Load" },
    { key: "com_warn_st", name: "Warning" },
  ]);
  const data = { gcu_mode: 0, mn_hlth_st: "1", gt_brkr_st: 5, amb_temp: 29, gt_load_st: "1", com_warn_st: 0 };
  const { realTimeParam, loadon, alert } = getGensetStatusParams(thing, { thing_id: 7, time: 0, data });
  expect(realTimeParam.map(({ name, value }) => `${name}: ${value}`)).toEqual([
    "gcu_mode: Auto",
    "Mains: Unhealthy",
    "Ambient (m³): 29",
  ]);
  expect([loadon, alert]).toEqual([[{ key: "gt_load_st", name: "Generator Load" }], []]);
});

it("a graph of phases tells each of them in its own unit", () => {
  const thing = thingWith([
    { key: "watt", name: "Active Power", unit: "kW" },
    { key: "gpow_r", name: "Active Power (R)", unit: "W" },
    { key: "gpow_y", name: "Active Power (Y)" },
  ]);
  const rows = [{ thing_id: 7, time: 60, parameter_values: { watt: 12, gpow_r: 4000, gpow_y: 4 } }];
  const readings = readingsOf(rows as never, 7, ["watt", "gpow_r", "gpow_y"]);
  const [trend] = generatorTrends(thing);
  const { series_data } = readingsGraph({ trend: trend!, thing, clock: {} }, readings, [0, 100]);
  expect(series_data).toMatchObject([
    { tooltip: { valueSuffix: " kW" } },
    { tooltip: { valueSuffix: " W" } },
    { tooltip: { valueSuffix: " kW" } },
  ]);
});
