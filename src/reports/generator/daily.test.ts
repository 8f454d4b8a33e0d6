import { expect, test } from "vitest";
import type { Thing } from "@/data/records";
import { readIsoTime } from "@/data/time";
import type { Context } from "../framework/builder";
import {
  cellsOf,
  sampleContext,
  sampleRow,
  sampleRun,
  sampleThing,
  summaryValuesOf,
} from "../framework/samples";
import { generatorDays } from "./daily";
import { generatorYesterday } from "./yesterday";

const set = sampleThing(1, ["fuel", "enrg"], { thing_details: { kva: "125" } });
const data = {
  days: {
    sums: [
      sampleRow(1, "2026-03-01", {
        calculated_runhour: 7200,
        fuel_consumption: 30,
        enrg: 100,
        fuel_filled: 80,
      }),
      sampleRow(1, "2026-03-02", { calculated_runhour: 3600, fuel_consumption: 15, enrg: 0 }),
      sampleRow(1, "2026-03-03", {}),
    ],
    levels: [
      sampleRow(1, "2026-03-01", {
        fuel: { initial: 50, snapshot: 40 },
        enrg: { initial: 900, snapshot: 1000 },
      }),
    ],
  },
  missions: [
    sampleRun(1, "2026-03-01T08:00", "2026-03-01T09:00", { calculated_runhour: 3600, enrg: 50 }),
    sampleRun(1, "2026-03-01T23:00", "2026-03-02T01:00", { calculated_runhour: 7200, enrg: 50 }),
    sampleRun(1, "2026-03-02T10:00", "NA"),
  ],
};
const sectionOf = (thing: Thing, changes: Partial<Context> = {}) =>
  generatorDays.build(data, [thing], sampleContext(changes))[0]!;

test("days tell what is missing from what cannot be computed; the ratios take only days with both", () => {
  const section = sectionOf(set);
  expect(cellsOf(section).map((cells) => cells.join("|"))).toEqual([
    "03 Mar 2026|NA|NA|NA|NA|NA|NA|-|NA|NA|NA|NA|NA|NA",
    "02 Mar 2026|01:00:00|0|15.00|0.00|NA|NA|15.00|NA|NA|-|0.00|NA|NA",
    "01 Mar 2026|02:00:00|2 *|30.00|100.00|900.00|1000.00|15.00|NA|NA|0.30|3.33|80.00|NA",
  ]);
  expect(summaryValuesOf(section).join("|")).toBe(
    "03 : 00 : 00|100.00|45.00|15.00|0.30|3.33|33.33|80.00|0.00",
  );
  expect(section.note).toContain("spanning");
});

test("a set without sensors or rating has dashes, not zeros or infinity", () => {
  expect(summaryValuesOf(sectionOf(sampleThing(1, []))).join("|")).toBe(
    "03 : 00 : 00|-|-|-|0.30|3.33|-|80.00|0.00",
  );
});

test("a set without days or runs has zeros, and dashes for what cannot be computed", () => {
  const [section] = generatorDays.build({ days: { sums: [] }, missions: [] }, [set], sampleContext());
  expect(summaryValuesOf(section!)).toEqual([
    "00 : 00 : 00",
    "0.00",
    "0.00",
    "-",
    "-",
    "-",
    0,
    "0.00",
    "0.00",
  ]);
});

const mechanical = (keys: string[]) =>
  sampleThing(1, keys, { thing_details: { dg_parameter_type: "mechanical" } });

const fuelTotals =
  "total_runhour total_fuel_consumed fuel_consumption_per_hr total_fuel_filled total_fuel_drained";

test.each<[string, Thing, Partial<Context>, string, string]>([
  [
    "for those who watch fuel there is no energy",
    set,
    { template_id: 21 },
    "date runhour trips fuel_cons mileage start_fuel end_fuel",
    fuelTotals,
  ],
  [
    "the variant pages have no consumption",
    mechanical([]),
    { template_id: 24 },
    "date runhour trips enrg_gen start_energy end_energy start_fuel end_fuel",
    "total_runhour total_energy load total_fuel_filled total_fuel_drained",
  ],
  [
    "a mechanical set with a fuel sensor has no energy",
    mechanical(["fuel"]),
    {},
    "date runhour trips fuel_cons mileage start_fuel end_fuel fuel_filled fuel_drained",
    fuelTotals,
  ],
  ["a mechanical set without one has only its run time", mechanical([]), {}, "date runhour", "total_runhour"],
  [
    "a plan has its own figures, in its order, and none that nobody knows",
    set,
    { plan: { summary: ["enrg", "unknown", "rnhr"], details: ["end_fuel", "unknown", "rnhr"] } },
    "date end_fuel runhour fuel_filled fuel_drained",
    "total_energy total_runhour",
  ],
  ["a plan may leave all out", set, { plan: { summary: [], details: [] } }, "", ""],
])("%s", (_, thing, changes, fields, totals) => {
  const { columns, summary = [] } = sectionOf(thing, changes);
  expect(columns.map(({ dataIndex }) => dataIndex).join(" ")).toBe(fields);
  expect(summary.map((item) => item.switch).join(" ")).toBe(totals);
});

test("yesterday has a line for every set, with the load of its rating and no star", () => {
  const context = sampleContext({ range: [readIsoTime("2026-03-01"), readIsoTime("2026-03-01T23:59:59")] });
  const things = [sampleThing(2, []), set, sampleThing(3, [])];
  const still = sampleRow(3, "2026-03-01", { calculated_runhour: 0, fuel_consumption: 0 });
  const days = { ...data.days, sums: [...data.days.sums, still] };
  const [silent, ran, stood] = generatorYesterday.build({ ...data, days, faults: [] }, things, context);
  expect(stood!.day).toMatchObject({ runhour: "00:00:00", trips: 0, fuel_cons: "0.00", mileage: "-" });
  expect(ran!.day).toMatchObject({
    thing: "Thing 1",
    trips: 2,
    load_percentage: "50.00",
    start_energy: "900.00",
  });
  expect(silent!.day).toMatchObject({
    thing: "Thing 2",
    runhour: "NA",
    trips: "NA",
    load_percentage: "NA",
    mileage: "-",
  });
});
