import { defaultDgPlanDescription, type PlanDetails } from "@/data/access";
import { defaultMachineInfo } from "@/data/categories/machine-info";
import { listOf } from "@/data/lenient";
import { now, type TimeRange } from "@/data/time";
import type { Context } from "./builder";
import type { ReportDefinition, ReportProps, Selection } from "./definition";

/** Plans have come with blanks in their codes. */
const codesOf = (list: string[] | undefined) => listOf(list).map((code) => code.replaceAll(" ", ""));

/** Customers of some templates have no plan at all; a plan that lacks a list has no such figures. */
export function planListsOf(plan: PlanDetails | undefined): Context["plan"] {
  const { reports } = plan && Object.keys(plan).length > 0 ? plan : defaultDgPlanDescription;
  const { daily_report_summary_params, daily_report_details_params } = reports || {};
  return { summary: codesOf(daily_report_summary_params), details: codesOf(daily_report_details_params) };
}

export const timeFormatOf = ({ followsClock }: ReportDefinition, page: ReportProps) =>
  (followsClock && page.user_preferences?.time_format) || "24_hr";

export const contextOf = (
  definition: ReportDefinition,
  page: ReportProps,
  { choice }: Selection,
  range: TimeRange,
  onlyRunDays: boolean,
): Context => ({
  range,
  askedAt: now(),
  choice,
  onlyRunDays,
  isFile: false,
  time_format: timeFormatOf(definition, page),
  client_name: page.client_name ?? "",
  application_name: page.application_name,
  vendor_id: page.vendor_id,
  template_id: page.template_id,
  plan: planListsOf(page.plan_description),
  machine_info: page.machine_info ?? defaultMachineInfo,
});
