import type { LatestDataRecord } from "../records";
import { valueOf, type SeriesByThing, type SeriesPoint } from "../series/points";
import { endOf, startOf } from "../time";
import type { AggregateRecord } from "./batch";
import { fuelOf, isPresent } from "./updates";

/** Puts a point into its place in time. One of the same instant gives way: a value that comes twice counts once. */
export function addPoint(points: readonly SeriesPoint[], point: SeriesPoint): SeriesPoint[] {
  let at = points.length;
  while (at > 0 && points[at - 1]![0] > point[0]) at--;
  const before = at > 0 && points[at - 1]![0] === point[0] ? at - 1 : at;
  return [...points.slice(0, before), point, ...points.slice(at)];
}

const DAY = 86_400_000;

/** For charts of the last day: they move along with each reading, and let go of the oldest. */
export function ofLastDay(points: SeriesPoint[]): SeriesPoint[] {
  const oldest = (points[points.length - 1]?.[0] ?? 0) - DAY;
  return points.length > 0 && points[0]![0] < oldest ? points.filter(([at]) => at >= oldest) : points;
}

/** The series with other points for some parameters of one thing; all else stays the same object. */
function withPoints(
  series: SeriesByThing | undefined,
  thing_id: number,
  changed: Record<string, SeriesPoint[]>,
) {
  if (Object.keys(changed).length === 0) return series;
  return { ...series, [thing_id]: { ...series?.[thing_id], ...changed } };
}

export interface RawPointOptions {
  /** The fuel sensor's own reading stands for the fuel level. */
  fuel?: boolean;
  /** For on-off charts, where 0 is a reading like any other. */
  zeroCounts?: boolean;
}

/** Adds a live reading to the loaded series of the thing shown. */
export function payloadRawDataFunc(
  series: SeriesByThing | undefined,
  { thing_id, time, data }: LatestDataRecord,
  shown: number,
  keys: readonly string[],
  { fuel = false, zeroCounts = false }: RawPointOptions = {},
): SeriesByThing | undefined {
  const loaded = series?.[shown];
  if (thing_id !== shown || !loaded) return series;
  const changed: Record<string, SeriesPoint[]> = {};
  for (const key of keys) {
    const value = fuel && key === "fuel" ? fuelOf(data) : data[key];
    const counts = isPresent(value) || (zeroCounts && value === 0);
    if (counts && loaded[key]) changed[key] = addPoint(loaded[key], [time * 1000, valueOf(value)]);
  }
  return withPoints(series, shown, changed);
}

/** Brings the point of an hour or a day up to date, or adds it. */
export function payloadAggrDataFunc(
  series: SeriesByThing | undefined,
  { thing_id, time, data }: AggregateRecord,
  shown: number,
  key: string,
  attribute: "sum" | "avg",
  unit: "hour" | "day",
): SeriesByThing | undefined {
  const points = series?.[shown]?.[key];
  const values = data[key];
  if (thing_id !== shown || !points || !values) return series;
  const start = startOf(unit, time) * 1000;
  const end = endOf(unit, time) * 1000;
  const point: SeriesPoint = [time * 1000, valueOf(values[attribute])];
  const known = points.findIndex(([at]) => at >= start && at <= end);
  const changed = known < 0 ? addPoint(points, point) : points.map((old, at) => (at === known ? point : old));
  return withPoints(series, shown, { [key]: changed });
}
