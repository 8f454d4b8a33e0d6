import { addTime, endOf, formatTime, now, previous, startOf, type TimeRange, wallClock } from "@/data/time";
import type { DataFormat } from "./options";

/** The code of a range that the user picks. */
export const CUSTOM = 10;

export interface NamedRange {
  value: number;
  label: string;
  range: TimeRange;
}

const since = (from: number): TimeRange => [from, now()];
const daysAgo = (days: number) => addTime(now(), -days, "day");

function quarter(value: number, name: string, back: number): NamedRange {
  const months = (wallClock(now()).month() % 3) + 3 * back;
  const from = startOf("month", addTime(now(), -months, "month"));
  const upto = endOf("month", addTime(from, 2, "month"));
  return {
    value,
    label: `${name} (${formatTime(from, "MMM")}-${formatTime(upto, "MMM")})`,
    range: [from, upto],
  };
}

/** The choices of "Report Time Range", as of now. */
export function namedRanges(dtype: DataFormat, picked?: TimeRange): NamedRange[] {
  const own: TimeRange | undefined = picked && [startOf("minute", picked[0]), endOf("minute", picked[1])];
  if (dtype === "raw") {
    return [
      { value: 1, label: "Last 24 Hrs", range: since(daysAgo(1)) },
      { value: CUSTOM, label: "Custom (Maximum 7 days)", range: own ?? since(daysAgo(1)) },
    ];
  }
  return [
    { value: 1, label: "Last 7 days", range: since(startOf("day", daysAgo(7))) },
    { value: 2, label: "This week", range: since(startOf("week")) },
    { value: 3, label: "Last week", range: previous("week") },
    { value: 4, label: "Last 30 days", range: since(startOf("day", daysAgo(30))) },
    { value: 5, label: "Last month", range: previous("month") },
    { value: 6, label: "This month", range: since(startOf("month")) },
    quarter(7, "This quarter", 0),
    quarter(8, "Last quarter", 1),
    { value: 9, label: "This year", range: since(startOf("year")) },
    { value: CUSTOM, label: "Custom", range: own ?? since(daysAgo(7)) },
  ];
}
