import { minBy, maxBy, mean, sumBy } from "es-toolkit";
import { decimals } from "@/data/days/texts";
import type { LatestRow } from "@/data/live";
import { DEFAULT_OFFLINE_TIMEOUT, type Thing } from "@/data/records";
import type { SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import type { Extreme, TrendParameter } from "./trend";

const NO_VALUE = "NA";

/** Two decimals, or "NA" for what is no number. */
export const valueText = (value: unknown) => decimals(value, NO_VALUE);

export const liveValue = (row: LatestRow | undefined, key: string) => valueText(row?.data[key]);

export function isDangerous(value: string, { upper = Infinity, lower = -Infinity }: TrendParameter): boolean {
  const number = Number(value);
  return number > upper || number < lower;
}

type Measured = [time: number, value: number];

const extremeOf = (point: Measured | undefined): Extreme => ({
  value: valueText(point?.[1]),
  time: point?.[0] ?? 0,
});

/** Where the wind came from on the whole: of 350° and 20° it is 5°, and not 185°, which is the other way. */
function meanDirection(degrees: number[]) {
  const sumOf = (part: (angle: number) => number) => sumBy(degrees, (one) => part((one * Math.PI) / 180));
  return ((Math.atan2(sumOf(Math.sin), sumOf(Math.cos)) * 180) / Math.PI + 360) % 360;
}

/** Average, minimum and maximum of what was measured; of equal values the first. */
export function summaryOf(points: readonly SeriesPoint[], key?: string) {
  const measured = points.filter((point): point is Measured => point[1] !== null);
  const meanOf = key === "wdir" ? meanDirection : mean;
  return {
    average: valueText(measured.length > 0 ? meanOf(measured.map(([, value]) => value)) : undefined),
    minimum: extremeOf(minBy(measured, ([, value]) => value)),
    maximum: extremeOf(maxBy(measured, ([, value]) => value)),
  };
}

/** How long a thing may say nothing before its line breaks, in seconds. */
export const silenceOf = ({ offline_timeout }: Thing) => offline_timeout || DEFAULT_OFFLINE_TIMEOUT;

/**
 * Points as a chart draws them: the axis spans the whole window, and readings have a gap where
 * the thing was silent for longer than the given seconds.
 */
export function graphPoints(
  points: readonly SeriesPoint[],
  [from, upto]: TimeRange,
  period: number,
  silence: number,
): SeriesPoint[] {
  if (period > 0 || points.length === 0) return [...points];
  const drawn: SeriesPoint[] = points[0]![0] > from * 1000 ? [[from * 1000, null]] : [];
  points.forEach((point, index) => {
    drawn.push(point);
    const next = points[index + 1]?.[0] ?? 0;
    if (next - point[0] > silence * 1000) drawn.push([point[0] + silence * 1000, null]);
  });
  if (drawn[drawn.length - 1]![0] < upto * 1000) drawn.push([upto * 1000, null]);
  return drawn;
}
