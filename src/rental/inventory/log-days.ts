import type { InventoryChange } from "@/data/records";
import { addTime, formatTime, startOf } from "@/data/time";

export function changeText({ stock_before_adjust = 0, stock_after_adjust = 0 }: InventoryChange, unit = "") {
  const by = stock_after_adjust - stock_before_adjust;
  const difference = (by > 0 ? "+" : "-") + String(Math.abs(by)).padStart(2, "0");
  return `Item adjusted to ${difference} | Stock in hand after adjustment : ${stock_after_adjust} ${unit}`;
}

function headerOf(day: number) {
  const today = startOf("day");
  const name =
    day === today ? "Today - " : day === startOf("day", addTime(today, -1, "day")) ? "Yesterday - " : "";
  return name + formatTime(day, "dddd, MMM DD, YYYY");
}

/** The newest day first; within a day the changes stay as they came. */
export function logDaysOf(changes: readonly InventoryChange[]) {
  const days = new Map<number, InventoryChange[]>();
  for (const change of changes) {
    const day = startOf("day", change.time);
    days.set(day, [...(days.get(day) ?? []), change]);
  }
  return [...days]
    .sort(([one], [other]) => other - one)
    .map(([day, ofDay]) => ({ header: headerOf(day), changes: ofDay }));
}
