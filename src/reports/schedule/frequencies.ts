import { compact } from "es-toolkit";
import { endOf, formatTime } from "@/data/time";

export const ScheduleFrequency = {
  hourly: "1",
  daily: "2",
  monthly: "3",
  yearly: "4",
  lastDayOfMonth: "5",
  /** The 30th, say, also in months that have a 31st. */
  dayOfMonth: "6",
  weekly: "7",
} as const;

const { hourly, daily, monthly, yearly, lastDayOfMonth, dayOfMonth, weekly } = ScheduleFrequency;

export const frequencyLabels: Partial<Record<string, string>> = {
  [hourly]: "Hourly",
  [daily]: "Daily",
  [weekly]: "Weekly",
  [monthly]: "Monthly",
  [lastDayOfMonth]: "Monthly",
  [dayOfMonth]: "Monthly",
  [yearly]: "Yearly",
};

const isLastDay = (at: number, zone?: string) => endOf("day", at, zone) === endOf("month", at, zone);
const optionOf = (value: string, label = frequencyLabels[value]) => ({ value, label });

/** A start on a month's last day can mean two things: the user says which. */
export function frequencyOptions(canBeHourly: boolean, start: number | undefined, zone?: string) {
  const months =
    start !== undefined && isLastDay(start, zone)
      ? [
          optionOf(lastDayOfMonth, "Last day of month"),
          optionOf(dayOfMonth, `${formatTime(start, "Do", zone)} of month`),
        ]
      : [optionOf(monthly)];
  return compact([
    canBeHourly && optionOf(hourly),
    optionOf(daily),
    optionOf(weekly),
    ...months,
    optionOf(yearly),
  ]);
}

/** When the reports will come, in words; empty until both are chosen. */
export function getDateText(frequency: string | undefined, start: number | undefined, zone?: string): string {
  if (frequency === undefined || start === undefined) return "";
  const text = (pattern: string) => formatTime(start, pattern, zone);
  const at = `at ${text("HH:mm")}`;
  const ofEveryMonth = (day: string) => `on ${day} of every month ${at}`;
  const sentences: Partial<Record<string, string>> = {
    [hourly]: `every hour at ${text("mm")} mins`,
    [daily]: `everyday ${at}`,
    [weekly]: `every week on ${text("dddd")} ${at}`,
    [monthly]: ofEveryMonth(text("D") === "1" ? "first day" : text("DD")),
    [lastDayOfMonth]: ofEveryMonth("last day"),
    [dayOfMonth]: ofEveryMonth(text("DD")),
    [yearly]: `on ${text("DD MMM")} of every year ${at}`,
  };
  return sentences[frequency] ? `You'll get the reports ${sentences[frequency]}` : "";
}
