/*
 * Texts shared by the daily meter reports, some of which add a `scheduleType`.
 */
import type { ReportTexts } from "../../framework/definition";

export const dailyTexts: ReportTexts = {
  header: "Daily Report",
  dialog: "Daily",
  fileTitle: "Daily Report",
  fileName: "Daily Report",
};
