import type { TimeRange } from "@/data/time";

/** One choice of a trend's range select. */
export interface TrendRange {
  key: string;
  name: string;
  /** Worked out at each request: today is another day tomorrow. */
  window(): TimeRange;
  /** Levels are drawn reading by reading and go on live; else they are averaged. */
  isRaw: boolean;
}

/** One parameter in a chart. */
export interface TrendSeries {
  key: string;
  /** Where it isn't called as the thing calls it. */
  name?: string;
  /** A level is drawn as an area, sums as columns by the hour or day. */
  kind: "level" | "sum";
  /** A level that is not averaged in long ranges: each hour has its last reading. */
  bySnapshot?: boolean;
  /** What a state is called at 0 and at 1. */
  words?: readonly [off: string, on: string];
  /** Seconds, drawn as hours. */
  isDuration?: boolean;
  /** It has a value axis of its own, with this title. */
  axis?: string;
}

export interface TrendChart {
  title: string;
  series: readonly TrendSeries[];
  /** Where the value axis ends, whatever the values. */
  max?: number;
}

export const levelChart = (title: string, key: string, series?: Partial<TrendSeries>): TrendChart => ({
  title,
  series: [{ key, kind: "level", ...series }],
});
