import { addTime, endOf, lastDays, now, previous, startOf, today } from "@/data/time";
import type { TrendRange } from "../../pieces/trend-part/description";

const table = {
  today: { name: "Today", isRaw: true, window: today },
  yesterday: { name: "Yesterday", isRaw: true, window: () => previous("day") },
  "7_days": { name: "last 7 Days", isRaw: true, window: () => [addTime(now(), -7, "day"), endOf("day")] },
  "30_days": { name: "last 30 Days", isRaw: false, window: () => lastDays(30) },
  this_month: { name: "This Month", isRaw: false, window: () => [startOf("month"), endOf("month")] },
} satisfies Record<string, Omit<TrendRange, "key">>;

/** Ranges for the trends of a panel, in the order of its select; it begins with the first. */
export const panelRanges = (...keys: (keyof typeof table)[]): TrendRange[] =>
  keys.map((key) => ({ key, ...table[key] }));

export const usualRanges = panelRanges("today", "7_days", "30_days", "this_month");
