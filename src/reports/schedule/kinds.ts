import { type ScheduledReportData, ThingCategoryId as Category } from "@/data/records";

export type AttachmentFormat = NonNullable<ScheduledReportData["format"]>;

/** What a schedule of one type of report asks for. */
export interface ScheduleKind {
  /** Covers the things of many customers, which filters choose. */
  isPartnerReport: boolean;
  /** Else all things of the page are sent. */
  asksThings: boolean;
  /** What it can tell of; without them, of anything. */
  categories?: number[];
  /** What the page also chooses, and a schedule doesn't hold. */
  leavesOut?: string;
  asksDuration: boolean;
  canBeHourly: boolean;
  /** The first is preselected. */
  formats: AttachmentFormat[];
}

const printed = ["DG Critical Trends Report", "DG Fault Report"];
const ofWholeDays = ["DG Daily Report", "DG Critical Trends Report"];
const ofAllThings = ["Summary Lifetime report", "Summary Parameter report", "DG Alert Usage Report"];

/** By how the name of a report begins. */
const categoriesOf: Record<string, number[]> = {
  "DG ": [Category.generator],
  "Fuel Tank ": [Category.fuelTank],
  "Car ": [Category.vehicle, Category.electricVehicle],
  "Tanker Truck ": [Category.tankerTruck],
  "Flow Meter ": [Category.flowMeter],
  "Energy Meter ": [Category.energyMeter, Category.dcEnergyMeter],
};

export function kindOf(report_type: string): ScheduleKind {
  const isPartnerReport = report_type === "Data Availability Report";
  const formats: AttachmentFormat[] = printed.includes(report_type) ? ["pdf"] : ["csv", "pdf", "xls"];
  return {
    isPartnerReport,
    asksThings: !isPartnerReport && !ofAllThings.includes(report_type),
    categories: Object.entries(categoriesOf).find(([beginning]) => report_type.startsWith(beginning))?.[1],
    leavesOut: report_type === "Custom Report" ? "parameters, data format and interval" : undefined,
    asksDuration: report_type !== "Summary Lifetime report",
    canBeHourly: !ofWholeDays.includes(report_type),
    formats: isPartnerReport ? ["xls"] : formats,
  };
}
