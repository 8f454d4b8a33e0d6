import { expect, test } from "vitest";
import { sampleContext, sampleRow, sampleThing } from "../framework/samples";
import { thingSummaries } from "./summary";

test("the load is measured, or comes from the rating, and is that of all the run time", () => {
  const things = [
    sampleThing(1, ["load_percentage"]),
    sampleThing(2, ["calculated_energy"], { thing_details: { kva: 100 } }),
    sampleThing(3, [], { parameters: [{ key: "rnhr", name: "", value: "1.5" }] }),
  ];
  const hours = [
    sampleRow(2, "2026-03-02T10:00", { calculated_runhour: 3600, calculated_energy: 40, enrg: 7 }),
    sampleRow(2, "2026-03-02T11:00", { calculated_runhour: 3600 }),
  ];
  const days = [
    sampleRow(1, "2026-03-01", { calculated_runhour: 3600, enrg: 5, load_percentage: { avg: 80 } }),
    sampleRow(1, "2026-03-02", { calculated_runhour: 10_800, enrg: 6, load_percentage: { avg: 40 } }),
    sampleRow(3, "2026-03-02", { calculated_runhour: 65, enrg: 1 }),
  ];
  const [section] = thingSummaries.build({ hours, days }, things, sampleContext());
  expect(section!.rows.map((row) => Object.values(row).join("|"))).toEqual([
    "Thing 1|00 : 00 : 00|0.00|0.00|04 : 00 : 00|11.00|50.00|00 : 00 : 00|0.00",
    "Thing 2|02 : 00 : 00|40.00|25.00|00 : 00 : 00|0.00|0.00|00 : 00 : 00|0.00",
    "Thing 3|00 : 00 : 00|0.00|0.00|00 : 01 : 05|1.00|-|01 : 30 : 00|0.00",
  ]);
});
