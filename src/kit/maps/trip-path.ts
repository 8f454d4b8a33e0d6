import { mapAsync } from "es-toolkit";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import type { TimeRange } from "@/data/time";
import { positionOf, type Position } from "./geometry";
import { shortAddressOf } from "./places";

export interface TimedPoint extends Position {
  /** Unix seconds. */
  time: number;
}
export interface AddressedPoint extends TimedPoint {
  /** Empty where none is known; missing where the place service failed. */
  address?: string;
}

/** What a receiver reports while it sees no satellites. */
const NO_FIX = -1;

/** The way that a thing took; rows without a position drop out. */
export const pathOf = (rows: readonly Pick<ThingDataRow, "time" | "parameter_values">[]): TimedPoint[] =>
  rows.flatMap(({ time, parameter_values: { lat, long } }) => {
    const position = positionOf({ lat, lng: long });
    return position && position.lat !== NO_FIX && position.lng !== NO_FIX ? [{ ...position, time }] : [];
  });

/** Five places of a short way and ten of a long one are worth an address; the last is always among them. */
export function stopsOf(path: readonly TimedPoint[]): TimedPoint[] {
  if (path.length < 2) return [...path];
  const step = Math.ceil(path.length / (path.length > 50 ? 9 : 4));
  const stops = path.filter((_, index) => index % step === 0 && index < path.length - 1);
  return [...stops, path[path.length - 1]!];
}

/** Loaded and live points in driving order, each moment once, whichever came first. */
export function mergeByTime<Point extends TimedPoint>(
  known: readonly Point[],
  news: readonly Point[],
): Point[] {
  const byTime = new Map([...news, ...known].map((point) => [point.time, point]));
  return [...byTime.values()].sort((one, other) => one.time - other.time);
}

/** The way of a thing in a time, and the rows, with whatever else was asked for. Rejects when they can't be had. */
export async function loadPath(
  ids: ClientApplication,
  thing_id: number,
  range: TimeRange,
  otherKeys: readonly string[] = [],
): Promise<{ path: TimedPoint[]; rows: ThingDataRow[] }> {
  const rows = await getThingRows(ids, [thing_id], range, AggregationPeriod.raw, [
    ...otherKeys,
    "lat",
    "long",
  ]);
  return { path: pathOf(rows), rows };
}

/** The stops of a way with their addresses. The place service is asked for `concurrency` of them at a time. */
export const loadStops = (
  path: readonly TimedPoint[],
  addressAt = shortAddressOf,
  concurrency = 1,
): Promise<AddressedPoint[]> =>
  mapAsync(
    stopsOf(path),
    async (stop) => ({ ...stop, address: await addressAt(stop).catch(() => undefined) }),
    { concurrency },
  );
