import { compact, isPlainObject } from "es-toolkit";
import type { ScheduledReport, ScheduledReportData } from "@/data/records";
import { formatTime } from "@/data/time";
import { durationLabel } from "./durations";
import { frequencyLabels } from "./frequencies";

export const ScheduleStatus = { active: 1, paused: 2 } as const;

export const isPaused = ({ status }: ScheduledReport) => Number(status) === ScheduleStatus.paused;

/** The platform hands back as JSON text what it was sent as a record. */
export function dataOf({ additional_data }: ScheduledReport): ScheduledReportData {
  try {
    const data: unknown = typeof additional_data === "string" ? JSON.parse(additional_data) : additional_data;
    return isPlainObject(data) ? data : {};
  } catch {
    // A damaged schedule must still be listed, so that it can be mended or deleted.
    return {};
  }
}

export const titleOf = ({ report_type, name }: ScheduledReport) =>
  name ? `${report_type} [${name}]` : report_type;

export function detailOf(report: ScheduledReport, zone?: string): string {
  const labels = compact([durationLabel(dataOf(report).duration), frequencyLabels[report.frequency]]);
  return `~ ${labels.join(" | ")} / ${formatTime(report.start_date, "DD MMM, HH:mm", zone)}`;
}
