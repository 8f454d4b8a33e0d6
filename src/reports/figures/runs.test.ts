import { expect, test } from "vitest";
import { daysOfThings } from "@/data/days";
import { readIsoTime, type TimeRange } from "@/data/time";
import { sampleRow, sampleRun } from "../framework/samples";
import { numberedOverPeriod, numberedPerDay, offTime, runsOfPeriod, runsOfThings } from "./runs";

const runs = runsOfThings([
  sampleRun(1, "2026-03-01T08:00", "2026-03-01T09:00"),
  sampleRun(1, "2026-03-02T10:00", "NA"),
  sampleRun(2, "2026-03-01T12:00", "2026-03-01T13:00"),
  sampleRun(1, "2026-03-01T22:40", "2026-03-02T06:10"),
])(1);

test("over the period every run has a number, also one that goes on", () => {
  expect(numberedOverPeriod(runs).map((run) => [run.number, offTime(run, "12_hr")])).toEqual([
    [3, "-"],
    [2, "06:10 AM (02 Mar 2026)"],
    [1, "09:00 AM"],
  ]);
});

test("a run that two machines made together counts for both", () => {
  const together = { ...sampleRun(1, "2026-03-01T08:00", "2026-03-01T09:00"), Devices: ["1", "2"] };
  expect([1, 2, 3].map((id) => runsOfThings([together])(id).length)).toEqual([1, 1, 0]);
});

test("the runs of a period are those of its days, also where these begin before the user's midnight", () => {
  const range: TimeRange = [readIsoTime("2026-03-01"), readIsoTime("2026-03-02T23:59:59")];
  const starts = ["2026-02-28T22:00", "2026-02-28T23:00", "2026-03-02T22:00", "2026-03-02T23:00"];
  const all = runsOfThings(starts.map((start) => sampleRun(1, start, "NA")))(1);
  const startsWith = (midnight: string) => {
    const row = { ...sampleRow(1, "2026-03-01", {}), began: readIsoTime(midnight) };
    const days = daysOfThings({ sums: [row] }, range)(1);
    return runsOfPeriod(all, range, days).map(({ mission }) => mission.StartDate);
  };
  expect([startsWith("2026-03-01"), startsWith("2026-02-28T22:30")]).toEqual([
    ["2026-03-02T23:00", "2026-03-02T22:00"],
    ["2026-03-02T22:00", "2026-02-28T23:00"],
  ]);
});

test("by the day only those that have ended, on the day when they began", () => {
  expect(numberedPerDay(runs).map(({ date, number }) => `${date} ${number}`)).toEqual([
    "01 Mar 2026 2",
    "01 Mar 2026 1",
  ]);
});
