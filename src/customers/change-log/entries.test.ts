import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { rangeNow, setUserZone } from "@/data/time";
import { changeLogRanges, daysOfChanges, periodIn, rangeText } from "./entries";

const at = (clock: string) => Date.parse(`${clock}+05:30`) / 1000;

beforeEach(() => {
  setUserZone("Asia/Kolkata");
  vi.setSystemTime(at("2024-05-10T12:00") * 1000);
});
afterEach(() => vi.useRealTimers());

test.each([
  ["01-03-2024to31-03-2024", "2024-03-01", "2024-03-31"],
  ["31-02-2024to31-03-2024", "2024-05-01", "2024-05-10"],
  ["02-03-2024to01-03-2024", "2024-05-01", "2024-05-10"],
  ["01-03-2024", "2024-05-01", "2024-05-10"],
  ["soon", "2024-05-01", "2024-05-10"],
  ["Last_Month", "2024-04-01", "2024-04-30"],
  ["Last_3_Months", "2024-02-10", "2024-05-10"],
  ["Last_120_Days", "2024-01-11", "2024-05-10"],
])("the address's range %s opens %s to %s", (text, first, last) => {
  expect(rangeNow(periodIn(`?selected-range=${text}`), changeLogRanges)).toEqual([
    at(`${first}T00:00`),
    at(`${last}T23:59:59`),
  ]);
});

test("the address holds the days of a named range", () => {
  expect(rangeText("Last Month")).toBe("01-04-2024to30-04-2024");
});

test("entries stand under their days in the user's zone; incomplete ones are left out", () => {
  const entry = (clock?: string) => ({
    display_message: "m",
    activity: "addUser",
    req_timestamp: clock ? at(clock) : undefined,
  });
  const days = daysOfChanges(
    ["2024-05-10T09:00", "2024-05-10T00:00", undefined, "2024-05-09T23:59", "2024-05-08T23:59"].map(entry),
  );
  expect(days.map(([heading, entries]) => [heading, entries.length])).toEqual([
    ["Today - Friday, May 10, 2024", 2],
    ["Yesterday - Thursday, May 9, 2024", 1],
    ["Wednesday, May 8, 2024", 1],
  ]);
});
