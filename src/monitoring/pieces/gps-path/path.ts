import { formatDuration } from "@/data/time";
import { NO_VALUE } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { ThingDataRow } from "@/data/records";
import { pathLength, positionOf, type Position } from "@/kit/maps/geometry";
import type { View } from "@/kit/maps/view";

export interface TimedPoint extends Position {
  /** Unix seconds. */
  time: number;
}
/** The way of the open machine, and the part of the map that it runs through. */
export interface ShownWay {
  points: readonly TimedPoint[];
  view?: View;
}
export interface AddressedPoint extends TimedPoint {
  address: string;
}

/** The way of a machine that is being moved; rows without a position drop out. */
export const pathOf = (rows: readonly ThingDataRow[]): TimedPoint[] =>
  rows.flatMap(({ time, parameter_values: { lat, long } }) => {
    const position = positionOf({ lat, lng: long });
    return position ? [{ ...position, time }] : [];
  });

/** Five places of a short way and ten of a long one are worth an address; the last is always among them. */
export function stopsOf(path: readonly TimedPoint[]): TimedPoint[] {
  if (path.length < 2) return [...path];
  const step = Math.ceil(path.length / (path.length > 50 ? 9 : 4));
  const stops = path.filter((_, index) => index % step === 0 && index < path.length - 1);
  return [...stops, path[path.length - 1]!];
}

const kilometres = (path: readonly Position[]) => Number((pathLength(path) / 1000).toFixed(2));

export function distanceText(path: readonly Position[]): string {
  const length = path.length > 1 ? kilometres(path) : 0;
  return length > 0 ? `${length.toFixed(2)} Km` : NO_VALUE;
}

/** Between the last two reports. */
export function speedText(path: readonly TimedPoint[]): string {
  const [before, last] = path.slice(-2);
  if (!before || !last) return NO_VALUE;
  const hours = (last.time - before.time) / 3600;
  const length = kilometres([before, last]);
  return hours > 0 && length > 0 ? `${(length / hours).toFixed(2)} Kmph` : NO_VALUE;
}

export function durationText(from: unknown, path: readonly TimedPoint[], unit: string): string {
  const start = numberOf(from);
  const last = path.length > 1 ? path[path.length - 1]!.time : Number.NaN;
  return start && last > start ? `${formatDuration(last - start)} ${unit}` : NO_VALUE;
}
