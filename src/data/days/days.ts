import { groupBy } from "es-toolkit";
import type { ThingDataRow } from "../records";
import { daysOf, endOf, formatTime, type TimeRange } from "../time";
import { Values } from "./Values";

/** The platform's daily rows of any number of things. */
export interface DayRows {
  /** With "sum" and "avg". Where they were asked for, they say which days have data. */
  sums?: readonly ThingDataRow[];
  /** With "initial" and "snapshot". */
  levels?: readonly ThingDataRow[];
}

export interface Day {
  /** Its first second. */
  day: number;
  /** "DD MMM YYYY" */
  date: string;
  /** When the platform's own day began, which is its customer's, and when the next one did. */
  began: number;
  ended: number;
  hasData: boolean;
  values: Values;
}

/** Whether something that happened then counts for the day, as its other figures do. */
export const isOfDay = (at: number, { began, ended }: Day) => at >= began && at < ended;

export interface DayOptions {
  /** Also the days without data. */
  everyDay?: boolean;
  oldestFirst?: boolean;
  /** Only the days with run time. */
  onlyRunDays?: boolean;
}

/** Sorts the rows once; the answer gives the days of one thing within the period, newest first. */
export function daysOfThings(
  { sums, levels }: DayRows,
  range: TimeRange,
  { everyDay, oldestFirst, onlyRunDays }: DayOptions = {},
): (thing_id: number) => Day[] {
  const starts = daysOf(range);
  const dates = starts.map((day) => formatTime(day, "DD MMM YYYY"));
  const lengths = starts.map((day) => endOf("day", day) + 1 - day);
  const [sumsOf, levelsOf] = [sums, levels].map((rows = []) => groupBy(rows, (row) => row.thing_id));

  const byDay = (rows: readonly ThingDataRow[] = []) => new Map(rows.map((row) => [row.time, row]));

  return (thing_id) => {
    const [daySums, dayLevels] = [byDay(sumsOf![thing_id]), byDay(levelsOf![thing_id])];
    const days = starts
      .map((day, place) => {
        const [sum, level] = [daySums.get(day), dayLevels.get(day)];
        const row = sums ? sum : level;
        const began = row?.began ?? day;
        return {
          day,
          date: dates[place]!,
          began,
          ended: began + lengths[place]!,
          hasData: row !== undefined,
          values: new Values(sum?.parameter_values, level?.parameter_values),
        };
      })
      .filter(({ hasData, values }) =>
        onlyRunDays ? values.sum("calculated_runhour") : everyDay || hasData,
      );
    return oldestFirst ? days : days.reverse();
  };
}
