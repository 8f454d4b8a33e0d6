import type { Options, SeriesLineOptions, SeriesOptionsType } from "highcharts";

/** A series with so many points is drawn in the fast mode, unless its `boostThreshold` says otherwise. */
const LARGE = 5000;

interface Values extends Array<number> {
  /** There were readings without a value. */
  hasNulls?: boolean;
}

/**
 * Of the readings that share a pixel the one furthest from their average, so that no peak or dip is lost. Where the
 * pixel before shows as much already it is the opposite one: a machine that pauses every few minutes would seem to
 * stand still all week.
 */
export function standouts() {
  let shown = Number.NaN;
  let isBroken = false;
  return (values: Values): number | null | undefined => {
    isBroken = values.hasNulls || (isBroken && values.length === 0);
    // Without any reading the pixel stays free. One without a value draws a gap, which may begin beside others.
    if (values.length === 0) return isBroken ? null : undefined;
    let sum = 0;
    let lowest = values[0]!;
    let highest = lowest;
    for (const value of values) {
      sum += value;
      if (value < lowest) lowest = value;
      else if (value > highest) highest = value;
    }
    const average = sum / values.length;
    const isPeak = highest - average > average - lowest;
    const isShown = isPeak ? shown >= highest : shown <= lowest;
    shown = isPeak === isShown ? lowest : highest;
    return shown;
  };
}

const onePerPixel = { enabled: true, groupPixelWidth: 1 };

/**
 * The fast mode: a series over time with more points than anybody can see draws one for each
 * pixel, and all of them again where the user zooms in.
 */
export function withFastMode({ chart, plotOptions, xAxis, series = [] }: Options): SeriesOptionsType[] {
  const all = series as SeriesOptionsType[];
  if ([xAxis].flat()[0]?.type !== "datetime") return all;
  return all.map((one) => {
    const {
      type = chart?.type ?? "line",
      boostThreshold,
      data,
    } = one as SeriesLineOptions & { type: string };
    const threshold =
      boostThreshold ??
      plotOptions?.[type as "line"]?.boostThreshold ??
      plotOptions?.series?.boostThreshold ??
      LARGE;
    if (!data || threshold === 0 || data.length < threshold) return one;
    // Ranges have two values for a point; the library knows how to put those together.
    const approximation = type.endsWith("range") ? undefined : standouts();
    return { dataGrouping: { ...onePerPixel, approximation }, ...one } as SeriesOptionsType;
  });
}
