import { expect, test } from "vitest";
import { addTime, endOf, startOf } from "@/data/time";
import {
  firstDayOffered,
  getCycleText,
  getPrevReading,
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

test("the latest cycle comes first, and the newest reading stands beside the next one", () => {
  const at = (clock: string) => Date.parse(`2022-10-${clock}Z`) / 1000;
  const order = { order_id: 4, start_date: at("01T09:00") };
  const cycles = [
    {
      cycle_start: at("01T00:00"),
      cycle_end: at("07T23:59"),
      runhour_readings: [{ id: 2, time: at("05T00:00"), runhour_reading: 130 }],
    },
    {
      cycle_start: at("08T00:00"),
      runhour_readings: [{ id: 3, time: at("09T00:00"), runhour_reading: 150 }],
    },
  ];
  const runhours = manualRunhoursOf({ start_runhour: 100, billing_cycle: cycles });
  expect(runhours.cycles.map(getCycleText)).toEqual(["08 Oct - Now", "01 Oct - 07 Oct, 2022"]);
  expect(getPrevReading(runhours, order)).toBe("Previous Reading: 150 noted on 09 Oct 2022");
  expect(getPrevReading(manualRunhoursOf({ start_runhour: 100 }), order)).toBe(
    "Previous Reading: 100 noted on 01 Oct 2022",
  );
});
