import type { TimeFormat } from "@/data/records";
import { formatTimeByPreference, getGraphTimeFormats } from "@/data/time";
import type { GraphConfig, GraphData, GraphSeries } from "@/kit/charts/graph-data";
import { timeGraph, type TimeGraphLook } from "@/kit/charts/time-graph";

/** Where and how the view tells the time. */
export interface Clock {
  timezone?: string;
  time_format?: TimeFormat;
}

export const momentText = ({ time_format }: Clock, at: number) =>
  formatTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm");

export interface MomentsLook extends Pick<TimeGraphLook, "title" | "unit" | "height"> {
  clock: Clock;
  /** It spans several days. */
  hasDates?: boolean;
}

/** A graph whose axis and tooltips tell times of the day. */
export function momentsGraph(
  { clock, hasDates, ...look }: MomentsLook,
  series: readonly GraphSeries[],
  others?: GraphConfig,
): GraphData {
  const time = getGraphTimeFormats(clock.time_format).graphHourMinVariable;
  const xDateFormat = hasDates ? `%d %b %Y, ${time}` : time;
  const graph = timeGraph({ ...look, timezone: clock.timezone, xDateFormat }, series, others);
  const xAxis = { ...graph.config?.xAxis, dateTimeLabelFormats: { minute: time, hour: time } };
  return { ...graph, config: { ...graph.config, xAxis } };
}
