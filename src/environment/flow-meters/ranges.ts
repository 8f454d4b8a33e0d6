import { AggregationPeriod } from "@/data/records";
import { wholePeriods } from "@/data/series";
import { endOf, lastDays, now, previous, startOf, today, type TimeRange } from "@/data/time";

const { hour, day } = AggregationPeriod;

interface FlowRange {
  title: string;
  period: AggregationPeriod;
  window(): TimeRange;
}

export const paramRanges = {
  last_24_hrs: { title: "Last 24 hours", period: hour, window: () => [now() - day, now()] },
  today: { title: "Today", period: hour, window: today },
  yesterday: { title: "Yesterday", period: hour, window: () => previous("day") },
  last_30_days: { title: "Last 30 days", period: day, window: () => lastDays(30) },
  this_month: { title: "This  Month", period: day, window: () => [startOf("month"), endOf("month")] },
  last_month: { title: "Last  Month", period: day, window: () => previous("month") },
} satisfies Record<string, FlowRange>;

export type RangeKey = keyof typeof paramRanges;

/** The time that is shown, and the length of its buckets. */
export interface FlowPeriod {
  selectedDateRange: RangeKey | "custom";
  window: TimeRange;
  aggrPeriod: AggregationPeriod;
}

export function periodNamed(key: RangeKey): FlowPeriod {
  const { period, window } = paramRanges[key];
  return { selectedDateRange: key, window: wholePeriods(window(), period), aggrPeriod: period };
}

export const customPeriod = (window: TimeRange): FlowPeriod => ({
  selectedDateRange: "custom",
  window,
  aggrPeriod: window[1] - window[0] > day ? day : hour,
});
