import { AggregationPeriod } from "../records";
import { startOf, type TimeRange } from "../time";

/** The window from the start of its first hour or day, where the platform's own periods begin. */
export function wholePeriods([from, upto]: TimeRange, period: number): TimeRange {
  if (period === AggregationPeriod.fifteenMinutes) return [Math.ceil(from / period) * period, upto];
  if (period === AggregationPeriod.hour) return [startOf("hour", from), upto];
  return period === AggregationPeriod.day ? [startOf("day", from), upto] : [from, upto];
}
