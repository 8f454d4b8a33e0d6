import { listOf } from "@/data/lenient";
import { readQuery } from "@/data/page-paths";
import type { ChangeLogEntry } from "@/data/records";
import {
  type ChosenPeriod,
  current,
  endOf,
  formatTime,
  lastDays,
  lastThreeMonths,
  previous,
  rangeNow,
  readDay,
  readPeriod,
} from "@/data/time";

export const changeLogRanges = () => ({
  "This Month": current("month"),
  "Last Month": previous("month"),
  "Last 3 Months": lastThreeMonths(),
  "Last 120 Days": lastDays(120),
});

export const RANGE_KEY = "selected-range";

/** As the address holds it: a link opens the same days later on. */
export const rangeText = (period: ChosenPeriod) =>
  rangeNow(period, changeLogRanges)!
    .map((end) => formatTime(end, "DD-MM-YYYY"))
    .join("to");

/** The period that an address names; the present month where it names none that exists. */
export function periodIn(search: string): ChosenPeriod {
  const text = readQuery(search)[RANGE_KEY] ?? "";
  const [from, upto] = text.split("to").map((day) => readDay(day));
  const isRange = from !== undefined && upto !== undefined && from <= upto;
  return isRange ? [from, endOf("day", upto)] : (readPeriod(text, changeLogRanges) ?? "This Month");
}

export type ShownEntry = Required<ChangeLogEntry>;

function headingOf(at: number): string {
  const [yesterday, lastNight] = previous("day");
  const date = formatTime(at, "dddd, MMMM D, YYYY");
  if (at > lastNight) return `Today - ${date}`;
  return at >= yesterday ? `Yesterday - ${date}` : date;
}

/** Whole entries under their days, in the order received. */
export function daysOfChanges(
  entries: ChangeLogEntry[] | undefined,
): [heading: string, entries: ShownEntry[]][] {
  const days = new Map<string, ShownEntry[]>();
  for (const { display_message, req_timestamp, activity } of listOf(entries)) {
    if (!display_message || !req_timestamp || !activity) continue;
    const heading = headingOf(Number(req_timestamp));
    if (!days.has(heading)) days.set(heading, []);
    days.get(heading)!.push({ display_message, req_timestamp, activity });
  }
  return [...days];
}

/** Plain and stressed texts in turn, beginning with a plain one. */
export const piecesOf = (message: string) => message.split(/\{\{(.*?)\}\}/);
