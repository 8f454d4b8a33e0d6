import type { ScheduledReportData } from "@/data/records";

export type AttachmentFormat = NonNullable<ScheduledReportData["format"]>;

/** What a schedule of one type of report asks for. */
export interface ScheduleKind {
  /** Covers the things of many customers, which filters choose. */
  isPartnerReport: boolean;
  /** Else all things of the page are sent. */
  asksThings: boolean;
  asksDuration: boolean;
  canBeHourly: boolean;
  /** The first is preselected. */
  formats: AttachmentFormat[];
}

const printed = ["DG Critical Trends Report", "DG Fault Report"];
const ofWholeDays = ["DG Daily Report", "DG Critical Trends Report"];
const ofAllThings = ["Summary Lifetime report", "Summary Parameter report", "DG Alert Usage Report"];

export function kindOf(report_type: string): ScheduleKind {
  const isPartnerReport = report_type === "Data Availability Report";
  const formats: AttachmentFormat[] = printed.includes(report_type) ? ["pdf"] : ["csv", "pdf", "xls"];
  return {
    isPartnerReport,
    asksThings: !isPartnerReport && !ofAllThings.includes(report_type),
    asksDuration: report_type !== "Summary Lifetime report",
    canBeHourly: !ofWholeDays.includes(report_type),
    formats: isPartnerReport ? ["xls"] : formats,
  };
}
