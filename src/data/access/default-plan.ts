import { cloneDeep } from "es-toolkit";
import { ApplicationCode, TemplateId } from "./codes";
import type { PlanDetails, UserAccess } from "../records/access";

/** The plan of generator customers whose record names none. Copy before changing. */
export const defaultDgPlanDescription: PlanDetails = {
  reports: {
    custom_report: true,
    daily_report: true,
    daily_report_summary_params: [
      "rnhr",
      "enrg",
      "fuel_consumption",
      "fuel_consumption_per_hr",
      "fuel_consumed_per_unit_kWh",
      // The blank is the platform's; readers remove it.
      "energy_generated_per _unit_fuel_consumption",
      "load_percentage",
      "fuel_filled",
      "fuel_theft",
    ],
    daily_report_details_params: [
      "rnhr",
      "dg_runs",
      "fuel_consumption",
      "enrg",
      "fuel_consumption_per_hr",
      "start_fuel",
      "end_fuel",
      "fuel_consumption_per_enrg",
      "enrg_per_fuel_consumption",
      "load_percentage",
    ],
    critical_trends_report: true,
    dg_run_report: true,
    fault_report: true,
    summary_report: true,
    download_format: ["pdf", "csv", "xlsx"],
  },
  dashboard: true,
  estimated_runhour: true,
  dashboard_view_section: {
    map_gps_path: true,
    dashboard_parameters: [
      "rnhr",
      "fuel_consumption",
      "enrg",
      "enrg_per_fuel_consumption",
      "fuel_consumption_per_rnhr",
    ],
    last_dg_run_parameters: ["rnhr", "fuel_consumption", "enrg", "load_percentage"],
    last_dg_run: true,
  },
  detailed_view: true,
  detailed_view_section: {
    today_section: ["rnhr", "fuel_consumption", "enrg"],
    last_dg_run_details: true,
    critical_trend_kpi: true,
  },
  realtime: true,
  panel_view: true,
  maximum_pre_defined_report_time_aggr_allowed: 36,
  alert_management: true,
  user_management: true,
  remote_control: true,
  remote_lock: true,
  resorce_alocation: true,
  thing_management: true,
  thing_addition: true,
  thing_configuration: true,
  notification: true,
  pre_defined_role_type_ids: [1, 2, 3, 4, 5],
  thing_device_config: true,
};

/** A partner looking at a customer without a plan sees the default pages with everything on them. */
export function withDefaultPlan(record: UserAccess): UserAccess {
  const hasPlan = Object.keys(record.plan_details ?? {}).length > 0;
  if (hasPlan || Number(record.application_id) === ApplicationCode.environmentMonitoring) return record;
  return {
    ...record,
    plan_details: cloneDeep(defaultDgPlanDescription),
    template_id: TemplateId.generator,
  };
}
