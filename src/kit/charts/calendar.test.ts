import { afterEach, expect, test } from "vitest";
import { formatTime, setUserZone } from "@/data/time";
import { bandColour, calendarMonths, shownWindow } from "./calendar";

setUserZone("Asia/Kolkata");
afterEach(() => setUserZone("Asia/Kolkata"));

const at = (date: string) => Date.parse(`${date}T10:00:00+05:30`) / 1000;
const day = (instant: number) => formatTime(instant, "D MMM");

test.each([
  ["first view", "2026-01-20", "2026-06-15", "2026-01-20", ["20 Jan", "31 Mar", true, true, false]],
  ["one step on", "2026-01-20", "2026-06-15", "2026-02-20", ["20 Feb", "30 Apr", true, false, false]],
  ["the last step", "2026-01-20", "2026-06-15", "2026-04-20", ["20 Apr", "15 Jun", true, false, true]],
  ["a range that fits", "2026-01-20", "2026-03-15", "2026-01-20", ["20 Jan", "15 Mar", false, true, true]],
  ["a year later", "2026-01-20", "2027-06-15", "2027-01-20", ["20 Jan", "31 Mar", true, false, false]],
  [
    "a range that now starts later",
    "2026-03-10",
    "2026-12-15",
    "2026-02-20",
    ["10 Mar", "31 May", true, true, false],
  ],
  [
    "a range that now ends earlier",
    "2026-01-20",
    "2026-06-15",
    "2026-09-20",
    ["1 Apr", "15 Jun", true, false, true],
  ],
])("the months seen: %s", (_, startDate, endDate, start, expected) => {
  const range = { startDate: at(startDate), endDate: at(endDate), showMonth: 3 };
  const { from, upto, hasArrows, isFirst, isLast } = shownWindow(range, at(start));
  expect([day(from), day(upto), hasArrows, isFirst, isLast]).toEqual(expected);
});

test.each([
  [75, "sixty"],
  [100, "hundred"],
  [120, "hundred"],
  [0, "none"],
  [undefined, "none"],
  [Number.NaN, "none"],
])("a day with %s is coloured as %s", (count, colour) => {
  const bands = [1, 60, 91, 100].map((value, index) => ({
    value,
    color: ["one", "sixty", "ninety", "hundred"][index]!,
  }));
  expect(bandColour(count, bands, "none")).toBe(colour);
});

test("every day is there once, also across a clock change", () => {
  setUserZone("Europe/London");
  const data = [{ time: Date.UTC(2026, 2, 29, 22, 30) / 1000, value: "97.50" }];
  const from = Date.UTC(2026, 1, 27, 12) / 1000;
  const upto = Date.UTC(2026, 2, 31, 12) / 1000;
  const months = calendarMonths(from, upto, data, [], "grey");
  expect(months.map(({ name, days }) => [name, days.length])).toEqual([
    ["Feb", 2],
    ["Mar", 31],
  ]);
  expect(months[1]!.days[28]!.count).toBe(97.5);
});
