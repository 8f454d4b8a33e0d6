import type { Failure } from "@/data/requests/outcome";
import type { SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import type { TrendRange } from "./ranges";

/** A parameter as the lists and graphs of a thing name it. */
export interface TrendParameter {
  key: string;
  /** May hold sub and sup markup. */
  name: string;
  /** Plain text; empty for a number without one. */
  unit: string;
  /** The danger limits that alert rules set, and both as text. */
  upper?: number;
  lower?: number;
  threshold?: string;
}

/** A value with two decimals, or "NA"; `time` is in milliseconds, 0 for none. */
export interface Extreme {
  value: string;
  time: number;
}

/** The graph of one parameter of the thing shown: what is chosen, what came, and how to choose anew. */
export interface ParameterTrend {
  /** What the thing offers, in the order of its list. */
  parameters: TrendParameter[];
  selected?: TrendParameter;
  /** None while nothing is drawn: some parameters have no graph until a range is pressed. */
  range?: TrendRange;
  /** The time that the graph spans, in Unix seconds. */
  window: TimeRange;
  /** The parameter may be drawn from its readings; it then has all the ranges, and a live value. */
  hasReadings: boolean;
  /** Seconds that one point covers; 0 for readings. */
  period: number;
  /** Points and figures are amounts of so much time each. */
  per?: "hour" | "day";
  isLoading?: boolean;
  /** Why there is no graph. */
  failure?: Failure;
  /** Key for charts: their axes and units are drawn once, so another one needs another chart. */
  chartKey: string;
  /** The chosen parameter: readings (with the live ones), averages or sums. Draw `graphPoints` of them. */
  points: SeriesPoint[];
  /** Averages over fifteen minutes, for stations that are judged by them. */
  quarterHours: SeriesPoint[];
  /** Hourly air quality, for the stations of the brand. */
  hours: SeriesPoint[];
  /** What each of those hours counts on the scale of the index. */
  indices: SeriesPoint[];
  average: string;
  minimum: Extreme;
  maximum: Extreme;

  select(key: string): void;
  changeRange(range: TrendRange): void;
  /** A window of one's own, in Unix seconds. */
  setWindow(window: TimeRange): void;
  /** From a window of one's own back to the ranges. */
  leaveCustom(): void;
  retry(): void;
}
