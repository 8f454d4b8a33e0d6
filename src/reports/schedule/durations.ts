import { isEqual } from "es-toolkit";
import { current, formatTime, lastDays, previous, today, type TimeRange } from "@/data/time";

/** The platform gets the key, and works the range out anew at each run. */
interface ReportDurationPreset {
  value: string;
  label: string;
  range(): TimeRange;
}

const presets: ReportDurationPreset[] = [
  { value: "today", label: "Today", range: today },
  { value: "yesterday", label: "Yesterday", range: () => previous("day") },
  { value: "this_week", label: "This Week", range: () => current("week") },
  { value: "last_week", label: "Last Week", range: () => previous("week") },
  { value: "last_7_days", label: "Last 7 Days", range: () => lastDays(7) },
  { value: "last_month", label: "Last Month", range: () => previous("month") },
  { value: "this_month", label: "This Month", range: () => current("month") },
  { value: "last_30_days", label: "Last 30 Days", range: () => lastDays(30) },
  { value: "last_120_days", label: "Last 120 Days", range: () => lastDays(120) },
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

/** The duration that a page's range stands for. */
export function durationOfRange(range: (number | undefined)[], isPartnerReport: boolean): string {
  const offered = presets.filter((preset) => presetsOf(isPartnerReport).includes(preset));
  return offered.find((preset) => isEqual(preset.range(), range))?.value ?? "last_30_days";
}

/** What the duration would cover today. */
export const durationText = (key: string): string =>
  presetOf(key)
    ?.range()
    .map((at) => formatTime(at, "HH:mm of DD MMM YYYY"))
    .join(" to ") ?? "";
