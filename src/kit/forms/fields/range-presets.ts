import { addTime, now, previous, startOf, type TimeRange } from "@/data/time";
import { wallClock } from "@/data/time/zone";

type Preset = [label: string, range: () => TimeRange];

/** So many days until the last minute of yesterday. */
function fullDays(days: number): TimeRange {
  const end = startOf("day") - 60;
  return [addTime(end, -days, "day"), end];
}

const startOfQuarter = () => addTime(startOf("month"), -(wallClock(now()).month() % 3), "month");

const presets = new Map<string, Preset>([
  ["THIS_MONTH", ["This Month", () => [startOf("month"), now()]]],
  ["LAST_24_HRS", ["Last 24 Hours", () => [startOf("hour") - 60 - 86_400, startOf("hour") - 60]]],
  ["LAST_7_DAYS", ["Last 7 Days", () => fullDays(7)]],
  ["LAST_15_DAYS", ["Last 15 Days", () => fullDays(15)]],
  ["LAST_30_DAYS", ["Last 30 Days", () => fullDays(30)]],
  ["LAST_MONTH", ["Last Month", () => previous("month")]],
  ["LAST_QUARTER", ["Last Quarter", () => [addTime(startOfQuarter(), -3, "month"), startOfQuarter() - 1]]],
  ["THIS_QUARTER", ["This Quarter", () => [startOfQuarter(), now()]]],
  [
    "LAST_6_MONTHS",
    ["Last 6 Months", () => [addTime(startOf("month") - 1, -6, "month"), startOf("month") - 1]],
  ],
  ["LAST_YEAR", ["Last Year", () => previous("year")]],
  ["THIS_YEAR", ["This Year", () => [startOf("year"), now()]]],
]);

/** The named ranges under their labels, after those given; unknown names add nothing. */
export function dateTimeRangePickerPresetsHandler(
  names: string[] = [],
  ranges: Record<string, TimeRange> = {},
) {
  const offered = { ...ranges };
  for (const name of names) {
    const [label, range] = presets.get(name) ?? [];
    if (label && range) offered[label] = range();
  }
  return offered;
}
