import { countBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { addTime, formatTime, now, readIsoTime, startOf, wallClock } from "@/data/time";
import type { Mission } from "@/data/records";

/** A run, with the name of the series that the page puts it into. */
export type Run = Pick<Mission, "StartDate" | "EndDate"> & { series_name?: string };

/** Start and end of a run as hours of its day. */
export type Bar = [start: number, end: number];

export interface RunSeries {
  name: string;
  /** For each day its run of this series, if it has one. */
  data: (Bar | null)[];
  /** Each name stands in the legend once. */
  showInLegend: boolean;
}

const MIDNIGHT = 24;

/** The time of day in hours and hundredths: 10:20 is 10.33. */
export function hourValue(at: number): number {
  const clock = wallClock(at);
  return clock.hour() + Math.floor((clock.minute() * 100) / 60) / 100;
}

/** The time of day that an hour value stands for, as it was before it was cut to hundredths. */
export function hourText(value: number): string {
  const hundredths = Math.round(value * 100);
  const minutes = Math.ceil(((hundredths % 100) * 60) / 100);
  return [Math.floor(hundredths / 100), minutes].map((part) => String(part).padStart(2, "0")).join(":");
}

/** The start of each day shown, today last. */
export const shownDays = (days: number) =>
  Array.from({ length: days }, (_, index) => startOf("day", addTime(now(), index + 1 - days, "day")));

function dayRun({ StartDate, EndDate, series_name = "Series 1" }: Run) {
  const start = readIsoTime(StartDate);
  // A run without an end still goes on.
  const end = readIsoTime(EndDate) || now();
  const day = startOf("day", start);
  const endValue = startOf("day", end) === day ? hourValue(end) : MIDNIGHT;
  const bar: Bar = [hourValue(start), endValue];
  return { day, name: series_name, bar };
}

/**
 * The runs as series of a chart that has one column for each day. A series holds one bar for
 * a day, so there is one for each name and place that a run can have among those of its day.
 */
export function runSeries(runs: readonly Run[], days: readonly number[]): RunSeries[] {
  const all = listOf(runs).map(dayRun);
  const names = [...new Set(all.map(({ name }) => name))];
  const byDay = days.map((day) => all.filter((run) => run.day === day));
  // Runs before the days shown count, too: a chart without series would say that it has no data.
  const slots = Math.max(0, ...Object.values(countBy(all, ({ day }) => day)));
  return Array.from({ length: slots }, (_, slot) =>
    names.map((name) => ({
      name,
      showInLegend: slot === 0,
      data: byDay.map((ofDay) => (ofDay[slot]?.name === name ? ofDay[slot].bar : null)),
    })),
  ).flat();
}

/** Labels of the whole hours; the hours of any day without a clock change serve. */
export const hourLabels = (pattern: string) =>
  Array.from({ length: 24 }, (_, hour) => formatTime(hour * 3600, pattern, "UTC"));
