import { afterEach, beforeEach, expect, test } from "vitest";
import type { Thing } from "../records";
import { setUserZone } from "../time";
import { getActiveFaults, getThingFaultRows } from ".";

const thing: Thing = {
  id: 5,
  name: "Generator",
  category: 18,
  parameters: [
    { key: "oil", name: "Low Oil", type: "fault" },
    { key: "heat", name: "Overheat", type: "fault" },
    { key: "fuel", name: "Fuel", type: "raw" },
  ],
};

beforeEach(() => setUserZone("Asia/Kolkata"));
afterEach(() => setUserZone());

test("fault periods become rows, newest first", () => {
  const faults = [
    { thing_id: 5, fault: "oil", start_time: 0, end_time: 500 },
    { thing_id: 5, fault: "oil", start_time: 1000, end_time: 6400 },
    { thing_id: 5, fault: "heat", start_time: 90_000, end_time: 0 },
    { thing_id: 5, fault: "heat", start_time: 80_000, end_time: 80_059 },
    { thing_id: 5, fault: "fuel", start_time: 1000, end_time: 2000 },
    { thing_id: 6, fault: "oil", start_time: 1000, end_time: 2000 },
  ];
  const rows = getThingFaultRows(thing, { faults });
  expect(rows.map((row) => [row.date_time, row.fault_name, row.total_fault_time, row.duration])).toEqual([
    ["02 Jan 1970, 06:30", "Overheat*", 0, ""],
    ["02 Jan 1970, 03:43", "Overheat", 59, "00:00"],
    ["01 Jan 1970, 05:46", "Low Oil", 5400, "01:30"],
    // Nobody knows since when.
    ["-", "Low Oil", 0, ""],
  ]);
  expect(rows[0]).toMatchObject({ date_time_unix: 90_000, key: "heat", name: "Overheat" });
});

test("a latest value of 1 is an active fault", () => {
  const active = (data: Record<string, string | number | null>) =>
    getActiveFaults(thing, { thing_id: 5, time: 1, data });
  expect(active({ oil: "1.0", heat: 1, fuel: 1 })).toEqual([
    { key: "oil", name: "Low Oil" },
    { key: "heat", name: "Overheat" },
  ]);
  expect(active({ oil: "0", heat: null })).toEqual([]);
});

test("without data there are no faults", () => {
  expect(getThingFaultRows(thing, null)).toEqual([]);
  expect(getThingFaultRows(undefined, { faults: [{ thing_id: 5, fault: "oil" }] })).toEqual([]);
  expect(getActiveFaults(thing, undefined)).toEqual([]);
});
