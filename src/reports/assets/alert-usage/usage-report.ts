import { addTime, endOf, now, startOf } from "@/data/time";
import type { ReportProps } from "../../framework/definition";
import { type Period, reportRangePresetsSixMonths } from "../../framework/period";
import { AlertUsageCustomizeDrawer } from "./AlertUsageCustomizeDrawer";

/** Whole months, as the platform counts: from that of a year ago to this one. */
export const lastTwelveMonths: Period = {
  control: "months",
  start: () => [startOf("month", addTime(now(), -12, "month")), endOf("month")],
  presets: reportRangePresetsSixMonths,
  monthsBack: Infinity,
};

export const usageTexts = {
  header: "Alert Usage Report",
  dialog: "Alert Usage",
  fileTitle: "Alert Usage Report",
  fileName: "Alert Usage Report",
};

/** What the customer's report and the partner's have in common. */
export const usageReport = {
  selects: "all" as const,
  isFileOfScreen: true as const,
  chooser: AlertUsageCustomizeDrawer,
  worker: () => new Worker(new URL("./alert-usage.worker.ts", import.meta.url), { type: "module" }),
  file: { header: ({ client_name }: ReportProps) => ({ left: { text: "" }, right: { text: client_name } }) },
};
