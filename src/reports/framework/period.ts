import type { PlanDetails } from "@/data/access";
import { type ChosenPeriod, type RangePresets, reportRangePresets } from "@/data/time";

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

/** 31 days, within what the plan allows. */
export const periodOf = (plan: PlanDetails | undefined, own?: Partial<Period>): Period => ({
  control: "range",
  start: () => "Last 30 Days",
  presets: reportRangePresets.ranges,
  monthsBack: plan?.maximum_pre_defined_report_time_aggr_allowed || 12,
  ...own,
});
