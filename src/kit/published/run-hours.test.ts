import { beforeEach, expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { hourText, hourValue, runSeries, shownDays } from "./run-hours";

beforeEach(() => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: Date.parse("2026-03-07T18:00:00+05:30") });
});

const iso = (day: number, time: string) => `2026-03-0${day}T${time}:00+05:30`;
const run = (day: number, from: string, upto: string, series_name?: string) => ({
  StartDate: iso(day, from),
  EndDate: upto === "NA" ? upto : iso(day, upto),
  series_name,
});

test.each([
  ["10:00", 10],
  ["10:03", 10.05],
  ["10:20", 10.33],
  ["23:59", 23.98],
])("%s is placed at %d and read back", (time, value) => {
  expect(hourValue(Date.parse(iso(1, time)) / 1000)).toBe(value);
  expect(hourText(value)).toBe(time);
});

test("a series for each name and place among the runs of a day", () => {
  const runs = [
    run(6, "08:00", "09:00"),
    run(7, "08:00", "09:30"),
    run(7, "14:15", "16:00", "Mains"),
    // Before the days shown.
    run(1, "08:00", "09:00"),
  ];
  const series = runSeries(runs, shownDays(3));
  expect(series.map(({ name, showInLegend, data }) => [name, showInLegend, data])).toEqual([
    ["Series 1", true, [null, [8, 9], [8, 9.5]]],
    ["Mains", true, [null, null, null]],
    ["Series 1", false, [null, null, null]],
    ["Mains", false, [null, null, [14.25, 16]]],
  ]);
});

test("days without a run are still shown where there were runs before them", () => {
  expect(runSeries([run(1, "08:00", "09:00")], shownDays(2))).toMatchObject([{ data: [null, null] }]);
});

test("a run ends with its day, and one that goes on ends now", () => {
  const overnight = { StartDate: iso(6, "22:00"), EndDate: iso(7, "02:00") };
  const [first] = runSeries([overnight, run(7, "17:00", "NA")], shownDays(2));
  expect(first!.data).toEqual([
    [22, 24],
    [17, 18],
  ]);
});
