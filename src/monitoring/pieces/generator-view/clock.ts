import type { LatestRow } from "@/data/live";
import type { TimeFormat } from "@/data/records";
import { formatTimeByPreference, getGraphTimeFormats } from "@/data/time";
import type { GraphConfig, GraphData, GraphSeries } from "@/kit/charts/graph-data";
import { timeGraph, type TimeGraphLook } from "@/kit/charts/time-graph";

/** Where and how the view tells the time. */
export interface Clock {
  timezone?: string;
  time_format?: TimeFormat;
  /** Graphs of a single day name it at each hour. */
  hasDayLabels?: boolean;
}

export const momentText = ({ time_format }: Clock, at: number) =>
  formatTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm");

/** What a silent machine said last is no news. */
export const lastValuesTitle = ({ time }: LatestRow, clock: Clock) =>
  time > 0 ? `Last values (${momentText(clock, time)})` : "Last values";

export interface MomentsLook extends Pick<TimeGraphLook, "title" | "unit" | "height" | "valueLabel"> {
  clock: Clock;
  /** It spans several days, which are told in 24 hours for everybody. */
  hasDates?: boolean;
  /** What tooltips write before the time, in the charting kit's notation. */
  day?: string;
}

/** A graph whose axis and tooltips tell times of the day. */
export function momentsGraph(
  { clock, hasDates, day = hasDates ? "%d %b %Y, " : "", ...look }: MomentsLook,
  series: readonly GraphSeries[],
  others?: GraphConfig,
): GraphData {
  const formats = getGraphTimeFormats(hasDates ? undefined : clock.time_format);
  const { graphHourMinVariable: time, graphHourMinXAxis } = formats;
  const timeLabel = clock.hasDayLabels && !hasDates ? graphHourMinXAxis : undefined;
  // Alone, the time is written as in the texts around the graph.
  const xDateFormat = day ? day + time : time.replace("%l", "%I");
  const graph = timeGraph({ ...look, timezone: clock.timezone, timeLabel, xDateFormat }, series, others);
  const xAxis = {
    ...graph.config?.xAxis,
    dateTimeLabelFormats: { minute: time, hour: time },
    // These labels are long, and that of the next midnight would be cut off.
    ...(timeLabel && { tickPixelInterval: 120, maxPadding: 0 }),
  };
  return { ...graph, config: { ...graph.config, xAxis } };
}
