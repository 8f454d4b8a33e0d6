import { expect, test } from "vitest";
import type { Thing, ThingDataRow } from "@/data/records";
import { setUserZone } from "@/data/time";
import { dailyFiguresOf } from "./figures";

const thing = (id: number, ...keys: string[]): Thing => ({
  id,
  name: `DG ${id}`,
  category: 18,
  parameters: keys.map((key) => ({ key })),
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

test("days add up over the machines shown, and efficiency counts only days that tell of it", () => {
  setUserZone("UTC");
  const rows = [
    row(1, "2026-03-01", { calculated_runhour: 3600, fuel_consumption: 10, enrg: 30 }),
    row(1, "2026-03-02", { calculated_runhour: 0, fuel_consumption: 4, enrg: 0 }),
    // counts its energy itself, so the platform's own sum is not its
    row(2, "2026-03-01", { calculated_runhour: 7200, fuel_consumption: 20, enrg: 1, calculated_energy: 80 }),
    row(3, "2026-03-01", { calculated_runhour: 9999 }),
  ];
  const things = [thing(1, "enrg"), thing(2, "enrg", "calculated_energy"), thing(3)];
  const figures = dailyFiguresOf(rows, [1, 2], things, range("2026-03-01", "2026-03-03"));

  expect(figures.runSeconds.map(([, value]) => value)).toEqual([10_800, 0, 0]);
  expect(figures.energyPerLitre[0]![1]).toBeCloseTo(3 + 4);
  expect(figures.fuelPerHour[0]![1]).toBeCloseTo(10 + 10);
  expect(figures.totals).toEqual({
    runSeconds: 10_800,
    fuel: 34,
    energy: 110,
    energyWithFuel: 110,
    fuelWithEnergy: 30,
  });
  expect(dailyFiguresOf([], [1], things, range("2026-03-01", "2026-03-03")).fuel).toEqual([]);
});

test("no day is lost when the clocks change", () => {
  setUserZone("Europe/London");
  const days = ["2026-03-28T00:00Z", "2026-03-29T00:00Z", "2026-03-29T23:00Z", "2026-03-30T23:00Z"];
  const rows = days.map((day, i) => ({
    thing_id: 1,
    time: Date.parse(day) / 1000,
    parameter_values: { fuel_consumption: { sum: i + 1 } },
  }));
  const window: [number, number] = [rows[0]!.time, rows[3]!.time + 3600];
  expect(dailyFiguresOf(rows, [1], [thing(1)], window).fuel.map(([, value]) => value)).toEqual([1, 2, 3, 4]);
});
