import type { PlanDetails } from "@/data/access";
import { type ChosenPeriod, lastDays, type RangePresets, reportRangePresets } from "@/data/time";

export interface Period {
  /** How the header shows it. With "text" it is changed in the chooser, with "none" not at all. */
  control: "range" | "months" | "minute" | "text" | "none";
  /** The name of a preset, where it is one. */
  start(): ChosenPeriod;
  presets: RangePresets;
  /** Of the days in its calendar, where it is not the usual one. */
  format?: string;
  /** How far back days can be picked; `Infinity` for no limit. */
  monthsBack: number;
}

/** The usual presets, but "Last 7 days" are today and the seven before it. */
export const reportRangePresetsSixMonths: RangePresets = () => ({
  ...reportRangePresets.ranges(),
  "Last 7 days": lastDays(7),
});

/** How a report's period differs from the usual one. */
export interface OwnPeriod extends Partial<Period> {
  /** How far back days can be picked where the plan doesn't say it; 12 unless said. */
  monthsWithoutPlan?: number;
}

/** 31 days, within what the plan allows. */
export const periodOf = (
  plan: PlanDetails | undefined,
  { monthsWithoutPlan = 12, ...own }: OwnPeriod = {},
): Period => ({
  control: "range",
  start: () => "Last 30 Days",
  presets: reportRangePresets.ranges,
  monthsBack: plan?.maximum_pre_defined_report_time_aggr_allowed || monthsWithoutPlan,
  ...own,
});
