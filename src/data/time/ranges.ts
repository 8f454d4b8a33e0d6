import { atCustomer, addTime, daysBetween, endOf, startOf } from "./calendar";
import { now } from "./platform-clock";

/** First and last second of a period. */
export type TimeRange = [from: number, upto: number];

/** Asked whenever a picker opens, so that "Today" is today after midnight, too. */
export type RangePresets = () => Record<string, TimeRange>;

/** A period as somebody chose it: by the name of a preset, which means other days tomorrow, or as two instants. */
export type ChosenPeriod = string | TimeRange;

/** The instants of a period as of now, so it is asked for whenever they are needed, and never kept. */
export const rangeNow = (period: ChosenPeriod | undefined, presets: RangePresets): TimeRange | undefined =>
  typeof period === "string" ? presets()[period] : period;

/**
 * Until when the figures of a period grow. For a user further east, the platform's last day of it goes on
 * after midnight.
 */
export const growsUntil = ([, upto]: TimeRange): number => Math.max(upto, atCustomer(upto));

/** As addresses and filters hold it: "Last_30_Days", or the seconds "1798310400-1798396799". */
export const periodText = (period: ChosenPeriod | undefined): string =>
  typeof period === "string" ? period.replaceAll(" ", "_") : (period ?? []).join("-");

/** Nothing for what is neither one of the presets nor a range. */
export function readPeriod(text: unknown, presets: RangePresets): ChosenPeriod | undefined {
  const [, from, upto] = /^(\d+)-(\d+)$/.exec(String(text)) ?? [];
  if (upto) return [Number(from), Number(upto)];
  const name = String(text).replaceAll("_", " ");
  return text && Object.hasOwn(presets(), name) ? name : undefined;
}

/** From the start of the day so many days back until tonight. */
export const lastDays = (days: number, zone?: string): TimeRange => [
  startOf("day", addTime(now(), -days, "day", zone), zone),
  endOf("day", now(), zone),
];

/** The first second of each day. Where clocks change at midnight, one day begins at another hour than the rest. */
export function daysOf([from, upto]: TimeRange, zone?: string): number[] {
  const days: number[] = [];
  for (
    let day = startOf("day", from, zone);
    day <= upto;
    day = startOf("day", addTime(day, 1, "day", zone), zone)
  ) {
    days.push(day);
  }
  return days;
}

export const today = (zone?: string): TimeRange => lastDays(0, zone);

/** The current week or month until tonight. */
export const current = (unit: "week" | "month", zone?: string): TimeRange => [
  startOf(unit, now(), zone),
  endOf("day", now(), zone),
];

/** The whole day, week, month or year before the current one. */
export function previous(unit: "day" | "week" | "month" | "year", zone?: string): TimeRange {
  const at = addTime(now(), -1, unit, zone);
  return [startOf(unit, at, zone), endOf(unit, at, zone)];
}

export const lastThreeMonths = (): TimeRange => [startOf("day", addTime(now(), -3, "month")), endOf("day")];

export interface RangePickerSettings {
  placeholder: [string, string];
  size: "default" | "small" | "large";
  showTime: boolean;
  separator: string;
  format: string;
  /** Days that cannot be picked. */
  disabledDate?(day: number): boolean;
  /** For a page that keeps a clock of its own; the user's zone when missing. */
  zone?: string;
}

export const rangePickerDefaults: RangePickerSettings = {
  placeholder: ["From", "To"],
  size: "default",
  showTime: false,
  separator: " - ",
  format: "DD-MMM-YYYY",
};

/** For a picker's `disabledDate`. */
export const isAfterToday = (day: number) => day > endOf("day");

export const reportRangePresets: { ranges: RangePresets; datePickerConfig: RangePickerSettings } = {
  ranges: () => ({
    Today: today(),
    Yesterday: previous("day"),
    "This Week": current("week"),
    "Last Week": previous("week"),
    "Last 7 days": lastDays(6),
    "Last 30 Days": lastDays(30),
    "This Month": current("month"),
    "Last Month": previous("month"),
    "Last 3 Months": lastThreeMonths(),
    "Last 120 Days": lastDays(120),
  }),
  datePickerConfig: { ...rangePickerDefaults },
};

const recentTrips: RangePresets = () => ({
  "This Week": current("week"),
  "Last Week": previous("week"),
  "Last 7 days": lastDays(7),
});

export const tripRangePresets: Record<"trips" | "daily", { ranges: RangePresets }> = {
  trips: {
    ranges: () => ({
      ...recentTrips(),
      "Last 30 Days": lastDays(30),
      "This Month": [startOf("month"), endOf("month")],
      "Last Month": previous("month"),
      "Last 3 Months": lastThreeMonths(),
      "Last 120 Days": lastDays(120),
    }),
  },
  daily: { ranges: recentTrips },
};

/** Bound to a page: keeps a picked period within two years, and out of the future. */
export function disableDateBeyondTwoYears(
  this: { state: { from_time: number; upto_time: number } },
  day: number,
): boolean {
  const { from_time, upto_time } = this.state;
  return daysBetween(day, upto_time) > 730 || daysBetween(from_time, day) > 730 || day > endOf("day");
}
