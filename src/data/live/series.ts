import { numberOf } from "../lenient";
import type { AggregateValues, LatestDataRecord } from "../records";
import { inZone } from "../time/zone";
import { isPresent } from "./updates";

/** Milliseconds and value; no value draws a gap. */
export type Point = [at: number, value: number | null];
/** Chart points by thing and parameter, in order of time. */
export type ThingSeries = Record<number, Record<string, Point[]>>;

/** Puts a point into its place in time. One of the same instant gives way: a value that comes twice counts once. */
export function addPoint(points: readonly Point[], point: Point): Point[] {
  let at = points.length;
  while (at > 0 && points[at - 1]![0] > point[0]) at--;
  const before = at > 0 && points[at - 1]![0] === point[0] ? at - 1 : at;
  return [...points.slice(0, before), point, ...points.slice(at)];
}

/** The series with other points for some parameters of one thing; all else stays the same object. */
function withPoints(series: ThingSeries, thing_id: number, changed: Record<string, Point[]>): ThingSeries {
  if (Object.keys(changed).length === 0) return series;
  return { ...series, [thing_id]: { ...series[thing_id], ...changed } };
}

export interface RawPointOptions {
  /** The fuel sensor's own reading stands for the fuel level. */
  fuel?: boolean;
  /** For on-off charts, where 0 is a reading like any other. */
  zeroCounts?: boolean;
}

/** Adds a live reading to the loaded series of the thing shown. */
export function payloadRawDataFunc(
  series: ThingSeries,
  { thing_id, time, data }: LatestDataRecord,
  shown: number,
  keys: readonly string[],
  { fuel = false, zeroCounts = false }: RawPointOptions = {},
): ThingSeries {
  const loaded = series[shown];
  if (thing_id !== shown || !loaded) return series;
  const changed: Record<string, Point[]> = {};
  for (const key of keys) {
    const value = fuel && key === "fuel" && isPresent(data["fuel_raw"]) ? data["fuel_raw"] : data[key];
    const counts = isPresent(value) || (zeroCounts && value === 0);
    if (counts && loaded[key]) changed[key] = addPoint(loaded[key], [time * 1000, numberOf(value)]);
  }
  return withPoints(series, shown, changed);
}

/** Brings the point of an hour or a day up to date, or adds it. */
export function payloadAggrDataFunc(
  series: ThingSeries,
  { thing_id, time, data }: LatestDataRecord,
  shown: number,
  key: string,
  attribute: "sum" | "avg",
  unit: "hour" | "day",
): ThingSeries {
  const points = series[shown]?.[key];
  const values = data[key] as unknown as AggregateValues | undefined;
  if (thing_id !== shown || !points || !isPresent(values)) return series;
  const start = inZone(time, (clock) => clock.startOf(unit)) * 1000;
  const end = inZone(time, (clock) => clock.startOf(unit).add(1, unit)) * 1000;
  const point: Point = [time * 1000, values?.[attribute] ?? null];
  const known = points.findIndex(([at]) => at >= start && at < end);
  const changed = known < 0 ? addPoint(points, point) : points.map((old, at) => (at === known ? point : old));
  return withPoints(series, shown, { [key]: changed });
}
