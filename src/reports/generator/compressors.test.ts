import { expect, test } from "vitest";
import {
  cellsOf,
  sampleContext,
  sampleRow,
  sampleRun,
  sampleThing,
  summaryValuesOf,
} from "../framework/samples";
import { compressorDays, compressorRuns } from "./compressors";

const things = [sampleThing(1, ["fuel"]), sampleThing(2, [])];
const hour = { calculated_runhour: 3600, fuel_consumption: 12.5, rpm: { avg: 1800 } };

test("every day has a row, the oldest first, and a negative sum counts nowhere", () => {
  const sums = [
    // A compressor that stood.
    sampleRow(2, "2026-03-02", { calculated_runhour: 0, fuel_consumption: 0, rpm: { avg: 0 } }),
    sampleRow(1, "2026-03-03", hour),
    sampleRow(1, "2026-03-01", { calculated_runhour: -600, fuel_consumption: 0 }),
  ];
  const [section, withoutSensor] = compressorDays.build({ sums }, things, sampleContext());
  expect(cellsOf(section!)).toEqual([
    ["01 Mar 2026", "NA", "0.00", "NA"],
    ["02 Mar 2026", "NA", "NA", "NA"],
    ["03 Mar 2026", "01:00:00", "12.50", "1800.00"],
  ]);
  expect(cellsOf(withoutSensor!)).toEqual([
    ["01 Mar 2026", "NA", "NA", "NA"],
    ["02 Mar 2026", "00:00:00", "0.00", "0.00"],
    ["03 Mar 2026", "NA", "NA", "NA"],
  ]);
  expect(summaryValuesOf(section!)).toEqual(["01 : 00 : 00", "12.50"]);
  expect(summaryValuesOf(withoutSensor!)).toEqual(["00 : 00 : 00", "-"]);
});

test("runs are counted by the day; one that goes on is only in the totals", () => {
  const missions = [
    sampleRun(1, "2026-03-01T08:00", "2026-03-01T09:00"),
    sampleRun(1, "2026-03-01T23:30", "2026-03-02T00:30", hour),
    sampleRun(1, "2026-03-02T08:00", "NA", hour),
  ];
  const [section, idle] = compressorRuns.build(missions, things, sampleContext());
  expect(cellsOf(section!)).toEqual([
    ["01 Mar 2026", "Run-2", "23:30", "00:30 (02 Mar 2026)", "01 : 00 : 00", "12.50", "1800.00"],
    ["01 Mar 2026", "Run-1", "08:00", "09:00", "-", "-", "-"],
  ]);
  expect(summaryValuesOf(section!)).toEqual(["02 : 00 : 00", "25.00"]);
  expect(summaryValuesOf(idle!)).toEqual(["00 : 00 : 00", "-"]);
});
