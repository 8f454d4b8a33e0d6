import { uniq } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { Thing, ThingDataRow } from "@/data/records";
import { setUserZone } from "@/data/time";
import { dailyFiguresOf, energyPerLitre, fuelPerHour } from "./figures";
import { trendTiles } from "./tiles";

const thing = (id: number, ...keys: string[]): Thing => ({
  id,
  name: `DG ${id}`,
  category: 18,
  parameters: keys.map((key) => ({ key, name: key })),
});
const row = (thing_id: number, day: string, sums: Record<string, number>): ThingDataRow => ({
  thing_id,
  time: Date.parse(`${day}T00:00:00Z`) / 1000,
  parameter_values: Object.fromEntries(Object.entries(sums).map(([key, sum]) => [key, { sum }])),
});
const range = (from: string, upto: string): [number, number] => [
  Date.parse(`${from}T00:00:00Z`) / 1000,
  Date.parse(`${upto}T23:59:59Z`) / 1000,
];

const options = { hoursUnit: "Hrs", isCompact: true };

test("days add up over the machines shown, and efficiency counts only days that tell of it", () => {
  setUserZone("UTC");
  const rows = [
    row(1, "2026-03-01", { calculated_runhour: 3600, fuel_consumption: 10, enrg: 30 }),
    row(1, "2026-03-02", { calculated_runhour: 0, fuel_consumption: 4, enrg: 0 }),
    // its meter was reset
    row(1, "2026-03-03", { enrg: -5000 }),
    // counts its energy itself, so the platform's own sum is not its
    row(2, "2026-03-01", { calculated_runhour: 7200, fuel_consumption: 20, enrg: 1, calculated_energy: 80 }),
    row(3, "2026-03-01", { calculated_runhour: 9999 }),
  ];
  // One that comes a little late belongs to its day all the same.
  rows[3]!.time += 60;
  const things = [thing(1, "enrg"), thing(2, "enrg", "calculated_energy"), thing(3)];
  const figures = dailyFiguresOf(rows, [1, 2], things, range("2026-03-01", "2026-03-03"));

  expect(figures.days.map(({ seconds }) => seconds)).toEqual([10_800, 0, 0]);
  expect(figures.days.map(energyPerLitre)).toEqual([110 / 30, undefined, undefined]);
  expect(figures.days.map(fuelPerHour)).toEqual([30 / 3, undefined, undefined]);
  expect(figures.totals).toEqual({
    seconds: 10_800,
    fuel: 34,
    energy: 110,
    energyWithFuel: 110,
    fuelWithEnergy: 30,
    fuelWithSeconds: 34,
    secondsWithFuel: 10_800,
  });
  expect(dailyFiguresOf([], [1], things, range("2026-03-01", "2026-03-03")).days).toEqual([]);
});

test("who doesn't measure fuel, or run time, has no part in the fuel of an hour, nor in what a litre gave", () => {
  setUserZone("UTC");
  const rows = [
    row(1, "2026-03-01", { calculated_runhour: 7200, fuel_consumption: 20, enrg: 60 }),
    row(2, "2026-03-01", { calculated_runhour: 1800, enrg: 40 }),
    row(1, "2026-03-02", { fuel_consumption: 5 }),
  ];
  const figures = dailyFiguresOf(rows, [1, 2], [thing(1), thing(2)], range("2026-03-01", "2026-03-02"));
  expect(figures.days.map(fuelPerHour)).toEqual([10, undefined]);
  expect(figures.days.map(energyPerLitre)).toEqual([3, undefined]);
  expect(figures.days.map(({ energy }) => energy)).toEqual([100, 0]);
  expect(Object.values(trendTiles(figures, options)).map(({ value }) => value)).toEqual([
    "02:30 Hrs",
    "25.00 L",
    "100.00 kWh",
    "3.00 kWh/L",
    // All the fuel against all the running: 25 litres in 2.5 hours.
    "10.00 L/Hr",
  ]);
});

test("a machine that ran without a measured litre counts for the fuel of an hour, and not for the energy of a litre", () => {
  setUserZone("UTC");
  const rows = [
    row(1, "2026-03-01", { calculated_runhour: 7200, fuel_consumption: 18, enrg: 54 }),
    row(2, "2026-03-01", { calculated_runhour: 3600, fuel_consumption: 0, enrg: 30 }),
  ];
  const figures = dailyFiguresOf(rows, [1, 2], [thing(1), thing(2)], range("2026-03-01", "2026-03-01"));
  expect(figures.days.map((day) => [fuelPerHour(day), energyPerLitre(day)])).toEqual([[6, 3]]);
  expect(Object.values(trendTiles(figures, options)).map(({ value }) => value)).toEqual([
    "03:00 Hrs",
    "18.00 L",
    "84.00 kWh",
    "3.00 kWh/L",
    "6.00 L/Hr",
  ]);
});

test("a day without data counts 0, and one to come has no point", () => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: Date.parse("2026-03-02T12:00Z") });
  const rows = [row(1, "2026-03-01", { calculated_runhour: 5400, fuel_consumption: 10 })];
  const days = range("2026-03-01", "2026-03-03");
  const tiles = trendTiles(dailyFiguresOf(rows, [1], [thing(1)], days), options);
  const pointsOf = (key: keyof typeof tiles) =>
    (tiles[key].graph.series_data![0] as { data: number[][] }).data.map(([, value]) => value);
  expect(pointsOf("rnhr")).toEqual([1.5, 0, null]);
  expect(pointsOf("fuel_consumption")).toEqual([10, 0, null]);
  expect(pointsOf("enrg_per_fuel_consumption")).toEqual([null, null, null]);
  const valuesOf = (all: typeof tiles) => Object.values(all).map(({ value }) => value);
  expect(valuesOf(tiles)).toEqual(["01:30 Hrs", "10.00 L", "0.00 kWh", "NA", "6.67 L/Hr"]);
  const withoutRows = trendTiles(dailyFiguresOf([], [1], [thing(1)], days), options);
  expect(valuesOf(withoutRows)).toEqual(["00:00 Hrs", "NA", "NA", "NA", "NA"]);
  expect(withoutRows.rnhr.graph.series_data).toEqual([]);
  vi.useRealTimers();
});

test("each tile has its own figure, and a chart of the same by the day", () => {
  setUserZone("UTC");
  const rows = [
    row(1, "2026-03-01", { calculated_runhour: 7200, fuel_consumption: 20, enrg: 50 }),
    row(1, "2026-03-02", { calculated_runhour: 3600, fuel_consumption: 5, enrg: 30 }),
  ];
  const figures = dailyFiguresOf(rows, [1], [thing(1)], range("2026-03-01", "2026-03-02"));
  const tiles = Object.values(trendTiles(figures, options)).map(({ name, value, graph }) => {
    const { series_data = [], config } = graph;
    const [{ type, data }] = series_data as [{ type: string; data: number[][] }];
    const { yAxis, tooltip } = config as {
      yAxis: { title: { text: string } };
      tooltip: { valueSuffix?: string };
    };
    const days = data.map(([, figure]) => figure).join();
    return `${name} ${value}: ${type} ${days} ${yAxis.title.text}${tooltip.valueSuffix ?? ""}`;
  });
  expect(tiles).toEqual([
    "Runhour 03:00 Hrs: column 2,1 Hr",
    "Fuel Consumption 25.00 L: area 20,5 L L",
    "Energy 80.00 kWh: area 50,30 kWh kWh",
    "Energy Generation per Unit L 3.20 kWh/L: line 2.5,6 kWh/L kWh/L",
    "Fuel Consumption per Hr 8.33 L/Hr: line 10,5 L/Hr L/Hr",
  ]);
  // One maker's machines count in a unit of their own.
  const { rnhr, fuel_consumption_per_rnhr } = trendTiles(figures, { ...options, hoursUnit: "SMU" });
  expect([rnhr.value, fuel_consumption_per_rnhr.value]).toEqual(["03:00 SMU", "8.33 L/SMU"]);
});

test("on the first of a month its only day has a mark, as no line leads to it", () => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: Date.parse("2026-03-01T12:00Z") });
  const rows = [row(1, "2026-03-01", { fuel_consumption: 10 })];
  const figures = dailyFiguresOf(rows, [1], [thing(1)], range("2026-03-01", "2026-03-31"));
  const { graph } = trendTiles(figures, options).fuel_consumption;
  expect(graph.series_data).toMatchObject([{ marker: { enabled: true } }]);
  vi.useRealTimers();
});

test.each([
  ["Europe/London", ["2026-03-28T00:00Z", "2026-03-29T00:00Z", "2026-03-29T23:00Z", "2026-03-30T23:00Z"]],
  // There the day begins at one o'clock when summer time does.
  ["Africa/Cairo", ["2026-04-22T22:00Z", "2026-04-23T22:00Z", "2026-04-24T21:00Z", "2026-04-25T21:00Z"]],
])("in %s no day is lost when the clocks change", (zone, days) => {
  setUserZone(zone);
  const rows = days.map((day, i) => ({
    thing_id: 1,
    time: Date.parse(day) / 1000,
    parameter_values: { fuel_consumption: { sum: i + 1 } },
  }));
  const window: [number, number] = [rows[0]!.time, rows[3]!.time + 3600];
  expect(dailyFiguresOf(rows, [1], [thing(1)], window).days.map(({ fuel }) => fuel)).toEqual([1, 2, 3, 4]);
});

test("a bar tells its own day, whose midnight is another day's evening elsewhere", () => {
  const figures = dailyFiguresOf([], [], [], [0, 0]);
  const tiles = trendTiles(figures, { ...options, timezone: "Asia/Kolkata" });
  const zones = Object.values(tiles).map(({ graph }) => graph.config!.timezone);
  expect(uniq(zones)).toEqual(["Asia/Kolkata"]);
  const { formatter } = tiles.rnhr.graph.config!.tooltip as {
    formatter(this: { x: number; y: number }): string;
  };
  // As hours, these 123 minutes fall just short of the last one.
  const text = formatter.call({ x: Date.parse("2026-12-25T18:30Z"), y: 2.05 });
  expect(text).toMatch(/Saturday, Dec 26, 2026.*02:03 Hrs/);
});
