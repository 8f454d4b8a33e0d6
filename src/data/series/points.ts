import { numberOf } from "../lenient";
import type { ThingDataRow } from "../records";

/** A time in milliseconds and a value; null draws a gap. */
export type SeriesPoint = [time: number, value: number | null];
/** The points of each parameter of each thing. */
export type SeriesByThing = Record<number, Record<string, SeriesPoint[]>>;

export function valueOf(value: unknown): number | null {
  const number = numberOf(value);
  return Number.isNaN(number) ? null : number;
}

export function groupByThing(rows: readonly ThingDataRow[]): Map<number, ThingDataRow[]> {
  const groups = new Map<number, ThingDataRow[]>();
  for (const row of rows) {
    const group = groups.get(row.thing_id);
    if (group) group.push(row);
    else groups.set(row.thing_id, [row]);
  }
  return groups;
}

/** Points of seconds, in hours. */
export const inHours = (points: readonly SeriesPoint[]): SeriesPoint[] =>
  points.map(([at, seconds]) => [at, seconds === null ? null : seconds / 3600]);
