import type { TimeFormat } from "../records";
import { formatTime } from "./format";

type Instant = Parameters<typeof formatTime>[0];

/** In the user's clock; the "AM" or "PM" of a 12-hour clock stands at the end of the text. */
export const formatTimeByPreference = (
  time_format: TimeFormat | undefined,
  unix_time: Instant,
  pattern: string,
): string => formatTime(unix_time, time_format === "12_hr" ? `${pattern.replaceAll("HH", "hh")} A` : pattern);

/** The same with "AM" or "PM" right behind the time of day, wherever that stands. */
export const formatClockTimeByPreference = (
  time_format: TimeFormat | undefined,
  unix_time: Instant,
  pattern: string,
): string =>
  formatTime(unix_time, time_format === "12_hr" ? pattern.replaceAll("HH:mm", "hh:mm A") : pattern);

/** Times of day in the charts' own notation, for axis labels and for tooltips. */
export const getGraphTimeFormats = (time_format?: TimeFormat) =>
  time_format === "12_hr"
    ? { graphHourMinXAxis: "{value:%e %b, %l:%M %p}", graphHourMinVariable: "%l:%M %p" }
    : { graphHourMinXAxis: "{value:%e %b, %H:%M}", graphHourMinVariable: "%H:%M" };
