import { round } from "es-toolkit";
import { formatDuration } from "@/data/time";
import { figureText, NO_VALUE } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { pathLength, type Position } from "@/kit/maps/geometry";
import type { TimedPoint } from "@/kit/maps/trip-path";
import type { View } from "@/kit/maps/view";

/** The way of the open machine, and the part of the map that it runs through. */
export interface ShownWay {
  points: readonly TimedPoint[];
  view?: View;
}

const kilometres = (path: readonly Position[]) => round(pathLength(path) / 1000, 2);

export function distanceText(path: readonly Position[]): string {
  const length = path.length > 1 ? kilometres(path) : 0;
  return length > 0 ? figureText(length, "Km") : NO_VALUE;
}

/** Between the last two reports. */
export function speedText(path: readonly TimedPoint[]): string {
  const [before, last] = path.slice(-2);
  if (!before || !last) return NO_VALUE;
  const hours = (last.time - before.time) / 3600;
  const length = kilometres([before, last]);
  return hours > 0 && length > 0 ? figureText(length / hours, "Kmph") : NO_VALUE;
}

/** Until the last report of the way. */
export function durationText(from: unknown, path: readonly TimedPoint[], unit: string): string {
  const start = numberOf(from);
  const last = path.length > 1 ? path.at(-1)!.time : Number.NaN;
  return start && last > start ? `${formatDuration(last - start)} ${unit}` : NO_VALUE;
}
