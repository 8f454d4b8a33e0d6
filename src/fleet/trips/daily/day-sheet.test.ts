import { mapValues } from "es-toolkit";
import { expect, test } from "vitest";
import type { DayRows } from "@/data/days";
import type { Mission, Thing } from "@/data/records";
import { readIsoTime } from "@/data/time";
import type { TripCategory } from "../kinds";
import { daySheetOf } from "./day-sheet";

const valuesOf = (values: Record<string, number>) => mapValues(values, (sum) => ({ sum, avg: sum }));

const day = (thing_id: number, date: number, values: Record<string, number>) => ({
  thing_id,
  time: readIsoTime(`2026-03-0${date}`),
  parameter_values: valuesOf(values),
});

const run = (thing_id: number, EndDate: string, values: Record<string, number> = {}): Mission => ({
  Id: 0,
  Devices: [String(thing_id)],
  StartDate: "2026-03-02T23:30",
  EndDate,
  Details: { aggregate_data: valuesOf(values) },
});

function sheetOf(
  category: TripCategory,
  sums: ReturnType<typeof day>[],
  missions: Mission[] = [],
  levels: DayRows["levels"] = [],
) {
  const things: Thing[] = [
    { id: 1, name: "Rated", category, thing_details: { kva: "100" } },
    { id: 2, name: "Measured", category, parameters: [{ key: "load_percentage", name: "load_percentage" }] },
  ];
  const [from, upto] = [readIsoTime("2026-03-01"), readIsoTime("2026-03-03")];
  return daySheetOf({
    pageType: "daily",
    category,
    range: [from, upto],
    things,
    days: { sums, levels },
    missions,
  });
}

test("generators: rows newest first, one bar a day, and the load of the runs that measure it", () => {
  const ended = "2026-03-03T01:00";
  const { rows, summary, chart } = sheetOf(
    18,
    [
      day(1, 1, { calculated_runhour: -4, fuel_consumption: 10 }),
      day(1, 2, { calculated_runhour: 3600, fuel_consumption: 20, enrg: 40 }),
      day(2, 2, { calculated_runhour: 7200, load_percentage: 30 }),
      day(9, 2, { calculated_runhour: 7200 }),
    ],
    [
      run(1, "NA"),
      // Its load isn't measured, and so doesn't count as 0 in the mean.
      run(1, ended, { calculated_runhour: 3600 }),
      // It belongs to another thing, too.
      { ...run(2, ended, { calculated_runhour: 1800, load_percentage: 60 }), Devices: ["9", "2"] },
      run(2, ended, { calculated_runhour: 5400, load_percentage: 20 }),
    ],
  );
  expect(rows).toMatchObject([
    { thing_name: "Rated", trips: 1, mileage: "20.00", load_percentage: "50.00" },
    { thing_name: "Measured", trips: 2, fuel_cons: "NA", load_percentage: "30.00" },
    { date: "01 Mar 2026", runhour: "NA", trips: "NA", load_percentage: "-" },
  ]);
  expect(summary.map(({ value }) => value).join("|")).toBe(
    "03 : 00 : 00|30.00|10.00|40.00|0.50|2.00|30.00|0.00|0.00",
  );
  expect(chart).toMatchObject({
    xAxis: { categories: ["01 Mar", "02 Mar"] },
    series: [
      { name: "Runhour (Hr)", data: [0, 3] },
      { name: "Fuel Consumption (L)", data: [10, 20] },
    ],
  });
});

test("a day of a generator without a tank capacity has neither fuel levels nor meter readings", () => {
  const levels = [
    {
      thing_id: 1,
      time: readIsoTime("2026-03-02"),
      parameter_values: { enrg: { initial: 900, snapshot: 940 }, fuel: { initial: 50, snapshot: 40 } },
    },
  ];
  const none = { start_energy: "NA", end_energy: "NA", start_fuel: "NA", end_fuel: "NA" };
  expect(sheetOf(18, [day(1, 2, { enrg: 40 })], [], levels).rows).toMatchObject([
    { enrg_gen: "40.00", ...none },
  ]);
});

test("vehicles: speed goes by exact hours, and the mean trip by those that have ended", () => {
  const days = [
    day(1, 2, { calculated_runhour: 7140, distance_travelled: 100, fuel_consumption: 0 }),
    day(2, 2, { calculated_runhour: 3600 }),
  ];
  const { rows, summary, chart } = sheetOf(67, days, [
    run(1, "2026-03-02T23:40", { distance_travelled: 30 }),
    run(1, "2026-03-02T23:50", { distance_travelled: 40 }),
    run(1, "NA", { distance_travelled: 30 }),
    run(2, "2026-03-02T23:50"),
  ]);
  expect(rows).toMatchObject([
    { sl_no: "#1", rnhr: "01:59:00", fuel_cons: "-", mileage: "-" },
    { sl_no: "#2", rnhr: "01:00:00", distance: "-" },
  ]);
  expect(summary.map(({ value }) => value)).toEqual([
    "100.00 Km",
    "02:59:00 Hrs",
    "0.00 L",
    "33.52 Km/Hr",
    3,
    "33.33 Km",
  ]);
  expect(chart.series).toMatchObject([
    { name: "Distance (Km)", data: [100] },
    { name: "Fuel Consumption (L)", data: [0] },
  ]);
  expect(sheetOf(67, days).summary.at(-1)).toMatchObject({ value: "0 Km" });
  // It is said that there are none.
  expect(sheetOf(67, [])).toMatchObject({ rows: [], summary: [] });
});

test("a trip counts for the platform's day, as the distance does, also where the user's began later", () => {
  const days = [1, 2].map((date) => ({
    ...day(1, date, { calculated_runhour: 3600 }),
    began: readIsoTime(`2026-03-0${date}`) - 37_800,
  }));
  const trips = [
    run(1, "2026-03-03T01:00"),
    { ...run(1, "2026-03-01T16:00"), StartDate: "2026-03-01T15:00" },
  ];
  const { rows } = sheetOf(67, days, trips);
  expect(rows.map(({ date, trips: count }) => `${date}: ${count}`)).toEqual([
    "02 Mar 2026: 1",
    "01 Mar 2026: 0",
  ]);
});
