import { beforeAll, expect, test } from "vitest";
import { formatTime, readIsoTime, setUserZone } from "@/data/time";
import { formatRideDuration } from "./quote";
import {
  changeWindow,
  dropHours,
  isDropDayDisabled,
  isPickDayDisabled,
  periodOf,
  pickHours,
  windowOf,
} from "./window";

beforeAll(() => setUserZone("Asia/Kolkata"));

const at = (time: string, day = 17) => readIsoTime(`2026-11-${day}T${time}:00`);
const span = (hours: number[]) => [hours[0], hours.at(-1)].map((hour) => formatTime(hour, "HH:mm")).join("-");

test.each([
  ["09:30", "rider", "10:00-19:00"],
  ["06:00", "vendor", "10:00-19:00"],
  ["10:15", "rider", "11:00-19:00"],
  ["10:15", "vendor", "10:00-19:00"],
  ["18:59", "rider", "19:00-19:00"],
] as const)("at %s a %s may begin today %s", (time, booker, hours) => {
  expect(span(pickHours({ pickDay: at("00:00") }, booker, at(time)))).toBe(hours);
});

test("a ride ends after it begins, and not on a day that has no hour left", () => {
  const time = at("08:00");
  expect(isPickDayDisabled(at("00:00"), at("18:59"))).toBe(false);
  expect(isPickDayDisabled(at("23:00"), at("19:00"))).toBe(true);
  expect(span(dropHours(windowOf(at("14:00"), at("15:00")), "vendor", time))).toBe("15:00-19:00");
  expect(span(dropHours(windowOf(at("14:00"), at("15:00", 18)), "vendor", time))).toBe("10:00-19:00");
  expect(isDropDayDisabled(at("12:00"), windowOf(at("19:00")), "rider", time)).toBe(true);
  expect(isDropDayDisabled(at("12:00"), windowOf(at("18:00")), "rider", time)).toBe(false);
});

test.each(["pickDay", "start_time", "dropDay"] as const)("only another %s leaves no whole window", (key) => {
  const window = windowOf(at("11:00"), at("15:00"));
  const changed = changeWindow(window, key, at("12:00", 18));
  expect(periodOf(changed)).toBeUndefined();
  expect(changeWindow(changed, key, window[key])).toEqual(window);
  expect(changeWindow(window, key, window[key])).toEqual(window);
});

test("durations", () => {
  expect([1, "5", 24, 25, 36, 48, undefined].map(formatRideDuration)).toEqual([
    "1 hr",
    "5 hrs",
    "24 hrs",
    "1 day 1 hr",
    "1 day 12 hrs",
    "2 days 0 hrs",
    "-",
  ]);
});
