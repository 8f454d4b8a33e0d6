import { groupBy } from "es-toolkit";
import type { ThingDataRow } from "../records";
import { daysOf, formatTime, type TimeRange } from "../time";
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
  hasData: boolean;
  values: Values;
}

export interface DayOptions {
  /** Also the days without data. */
  everyDay?: boolean;
  oldestFirst?: boolean;
  /** Only the days with run time. */
  onlyRunDays?: boolean;
}

const DAY = 86_400;

/** The platform's days may begin beside the user's, and a day of a clock change is an hour off. */
function placeOfNearest(starts: readonly number[], time: number): number {
  const place = Math.round((time - starts[0]!) / DAY);
  const distanceOf = (at: number) => Math.abs(time - (starts[at] ?? starts[0]! + at * DAY));
  if (distanceOf(place - 1) < distanceOf(place)) return place - 1;
  return distanceOf(place + 1) < distanceOf(place) ? place + 1 : place;
}

/** Sorts the rows once; the answer gives the days of one thing within the period, newest first. */
export function daysOfThings(
  { sums, levels }: DayRows,
  range: TimeRange,
  { everyDay, oldestFirst, onlyRunDays }: DayOptions = {},
): (thing_id: number) => Day[] {
  const starts = daysOf(range);
  const dates = starts.map((day) => formatTime(day, "DD MMM YYYY"));
  const [sumsOf, levelsOf] = [sums, levels].map((rows = []) => groupBy(rows, (row) => row.thing_id));

  function byDay(rows: readonly ThingDataRow[] = []) {
    const placed: ThingDataRow["parameter_values"][] = [];
    for (const row of rows) placed[placeOfNearest(starts, row.time)] = row.parameter_values ?? {};
    return placed;
  }

  return (thing_id) => {
    const [daySums, dayLevels] = [byDay(sumsOf![thing_id]), byDay(levelsOf![thing_id])];
    const days = starts
      .map((day, place) => ({
        day,
        date: dates[place]!,
        hasData: (sums ? daySums : dayLevels)[place] !== undefined,
        values: new Values(daySums[place], dayLevels[place]),
      }))
      .filter(({ hasData, values }) =>
        onlyRunDays ? values.sum("calculated_runhour") : everyDay || hasData,
      );
    return oldestFirst ? days : days.reverse();
  };
}
