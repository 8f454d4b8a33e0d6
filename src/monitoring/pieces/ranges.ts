import { addTime, endOf, lastDays, now, previous, startOf, type TimeRange } from "@/data/time";

export type RangeKey =
  | "this_month"
  | "last_month"
  | "last_three_months"
  | "last_thirty_days"
  | "last_one_twenty_days";

/** Ranges of trends and events, in the order of the date select. */
export const ranges: { key: RangeKey; name: string; range(): TimeRange }[] = [
  { key: "this_month", name: "This Month", range: () => [startOf("month"), endOf("month")] },
  { key: "last_month", name: "Last Month", range: () => previous("month") },
  {
    key: "last_three_months",
    name: "Last 3 Months",
    range: () => [startOf("month", addTime(now(), -3, "month")), previous("month")[1]],
  },
  { key: "last_thirty_days", name: "Last 30 Days", range: () => lastDays(30) },
  { key: "last_one_twenty_days", name: "Last 120 Days", range: () => lastDays(120) },
];

export const rangeOf = (key: RangeKey): TimeRange =>
  (ranges.find((range) => range.key === key) ?? ranges[3]!).range();
