import { expect, test } from "vitest";
import { addTime, endOf, startOf } from "@/data/time";
import {
  firstDayOffered,
  isBeforeStart,
  isDayRefused,
  manualRunhoursOf,
  START_ROW,
  summaryWith,
  timeOfDay,
} from "./readings";

const day = (offset: number, hour = 0) => addTime(startOf("day"), offset, "day") + hour * 3600;

test.each([
  ["the day of the start", -5, 0, true],
  ["the day after", -4, 0, false],
  ["today", 0, 0, false],
  ["tomorrow", 1, 0, true],
  ["the last day", -2, day(-2, 11), false],
  ["the day after the end", -1, day(-2, 11), true],
])("a reading on %s", (_, offset, end_date, isRefused) => {
  expect(isDayRefused({ order_id: 1, start_date: day(-5, 9), end_date }, day(offset, 15))).toBe(isRefused);
});

test.each([
  ["ongoing", 0],
  ["ongoing", day(3)],
  ["ongoing", day(-2, 11)],
  ["completed", day(-2, 11)],
] as const)(
  "the form begins with a day that it accepts, and that keeps its time when picked: %s until %i",
  (rent_status, end_date) => {
    const order = { order_id: 1, start_date: day(-5), rent_status, end_date };
    const first = firstDayOffered(order)!;
    expect(isDayRefused(order, first)).toBe(false);
    expect(timeOfDay(order, endOf("day", first))).toBe(first);
  },
);

test("on the day of the start the meter is read once, and the next reading has no day yet", () => {
  const order = { order_id: 1, start_date: endOf("day"), rent_status: "ongoing" as const };
  expect([isBeforeStart(order), firstDayOffered(order)]).toEqual([false, undefined]);
  expect(isBeforeStart({ ...order, start_date: day(1) })).toBe(true);
});

test("a start of 0 is a reading, and stands alone until there are others", () => {
  const summary = [{ name: "Total", value: "00:00" }];
  const start = { name: START_ROW, value: "0" };
  const billing_cycle = [{ cycle_start: day(-3), runhour_readings: [{ id: 1, time: day(-1) }] }];
  expect(summaryWith(manualRunhoursOf({}), summary)).toEqual(summary);
  expect(summaryWith(manualRunhoursOf({ start_runhour: 0 }), summary)).toEqual([start]);
  expect(summaryWith(manualRunhoursOf({ start_runhour: 0, billing_cycle }), summary)).toEqual([
    start,
    ...summary,
  ]);
});
