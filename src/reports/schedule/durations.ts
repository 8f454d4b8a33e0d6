import { isEqual } from "es-toolkit";
import { current, formatTime, lastDays, previous, today, type TimeRange } from "@/data/time";

/** The platform gets the key, and works the range out anew at each run. */
interface ReportDurationPreset {
  value: string;
  label: string;
  range(zone?: string): TimeRange;
}

const presets: ReportDurationPreset[] = [
  { value: "today", label: "Today", range: today },
  { value: "yesterday", label: "Yesterday", range: (zone) => previous("day", zone) },
  { value: "this_week", label: "This Week", range: (zone) => current("week", zone) },
  { value: "last_week", label: "Last Week", range: (zone) => previous("week", zone) },
  { value: "last_7_days", label: "Last 7 Days", range: (zone) => lastDays(7, zone) },
  { value: "last_month", label: "Last Month", range: (zone) => previous("month", zone) },
  { value: "this_month", label: "This Month", range: (zone) => current("month", zone) },
  { value: "last_30_days", label: "Last 30 Days", range: (zone) => lastDays(30, zone) },
  { value: "last_120_days", label: "Last 120 Days", range: (zone) => lastDays(120, zone) },
];

const presetOf = (key: string | undefined) => presets.find(({ value }) => value === key);

const ofPartners = [
  "today",
  "yesterday",
  "this_week",
  "last_week",
  "last_7_days",
  "last_30_days",
  "this_month",
  "last_month",
].map((key) => presetOf(key)!);

const presetsOf = (isPartnerReport: boolean) => (isPartnerReport ? ofPartners : presets);

export const durationOptions = (isPartnerReport: boolean) =>
  presetsOf(isPartnerReport).map(({ value, label }) => ({ value, label }));

export const durationLabel = (key: string | undefined) => presetOf(key)?.label;

/** The first duration of the same times as a page's period. */
export function durationOfPeriod(period: TimeRange | undefined, isPartnerReport: boolean): string {
  const offered = presets.filter((preset) => presetsOf(isPartnerReport).includes(preset));
  return offered.find(({ range }) => isEqual(range(), period))?.value ?? "last_30_days";
}

/** What the duration would cover today. */
export const durationText = (key: string, zone?: string): string =>
  presetOf(key)
    ?.range(zone)
    .map((at) => formatTime(at, "HH:mm of DD MMM YYYY", zone))
    .join(" to ") ?? "";
