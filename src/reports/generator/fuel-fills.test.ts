import { expect, test } from "vitest";
import type { Event } from "@/data/records";
import { readIsoTime } from "@/data/time";
import { tankFills } from "../assets/tanks/tank-fills";
import { cellsOf, sampleContext, sampleRow, sampleThing, summaryValuesOf } from "../framework/samples";
import { generatorFuelFills } from "./fuel-fills";

const event = (id: number, time: string, tags: string[], data: Record<string, unknown>): Event => ({
  entity_id: String(id),
  generated_at: readIsoTime(`2026-03-02T${time}`),
  tags,
  details: { data },
});
const fill = {
  fuel_filled: "60",
  fuel_filling_start_value: 20,
  fuel_filling_end_detection_value: 50,
  fuel: 49,
};
const data = {
  events: [
    event(1, "15:00", ["Fuel", "Fuel Drained"], { fuel_theft: 20, fuel_drain_start_value: 50, fuel: 40 }),
    event(1, "09:00", ["Fuel", "Fuel Filled"], { ...fill, fuel_filled_location: "Yard" }),
    event(1, "10:00", ["Fuel Filled"], fill),
    { ...event(1, "10:30", [], fill), tags: null as never },
    event(1, "16:00", ["Fuel", "Fuel Filled"], { ...fill, fuel_filling_start_value: 0 }),
    // Its controller sends 0 where it has no level.
    event(1, "17:00", ["Fuel", "Fuel Filled"], { ...fill, fuel_filling_end_detection_value: 0 }),
    event(2, "11:00", ["Fuel", "Fuel Filled"], fill),
  ],
  sums: [
    sampleRow(1, "2026-03-02", { fuel_filled: 60, fuel_theft: 20 }),
    sampleRow(1, "2026-03-03", { fuel_filled: -5 }),
  ],
};
const things = [sampleThing(1, [], { thing_details: { capacity: 200 } }), sampleThing(2, [])];

test("a set's fills and drains, oldest first; without a capacity nobody knows the levels", () => {
  const [one, other] = generatorFuelFills.build(data, things, sampleContext({ time_format: "12_hr" }));
  expect([...cellsOf(one!), ...cellsOf(other!)]).toEqual([
    ["02 Mar 2026, 09:00 AM", "40.00", "60.00", "-", "100.00", "Yard"],
    ["02 Mar 2026, 03:00 PM", "100.00", "-", "20.00", "80.00", "-"],
    ["02 Mar 2026, 04:00 PM", 0, "60.00", "-", "100.00", "-"],
    ["02 Mar 2026, 05:00 PM", "40.00", "60.00", "-", "98.00", "-"],
    ["02 Mar 2026, 11:00 AM", "-", "60.00", "-", "-", "-"],
  ]);
  expect(summaryValuesOf(one!)).toEqual(["60.00 L", "20.00 L"]);
});

test("a tank has no drained litres, and its level after is that of the event", () => {
  const [tank] = tankFills.build(data, things, sampleContext());
  expect(cellsOf(tank!)).toEqual([
    ["02 Mar 2026, 09:00", "40.00", "60.00", "98.00", "Yard"],
    ["02 Mar 2026, 15:00", "100.00", "-", "80.00", "-"],
    ["02 Mar 2026, 16:00", 0, "60.00", "98.00", "-"],
    ["02 Mar 2026, 17:00", "40.00", "60.00", "98.00", "-"],
  ]);
  expect(summaryValuesOf(tank!)).toEqual(["60.00 L"]);
});
