import { expect, test } from "vitest";
import { defaultDgPlanDescription, withDefaultPlan } from "./default-plan";

test("a customer without a plan gets a copy of the default one and its pages", () => {
  const first = withDefaultPlan({ application_id: 16, plan_details: {}, template_id: 24 });
  expect(first.template_id).toBe(17);
  expect(first.plan_details).toEqual(defaultDgPlanDescription);
  first.plan_details!.realtime = false;
  expect(withDefaultPlan({ application_id: 16 }).plan_details).toEqual(defaultDgPlanDescription);
});

test("under the default plan nothing is switched off, and reports may be long and have every format", () => {
  const plan = withDefaultPlan({ application_id: 16 }).plan_details!;
  expect(JSON.stringify(plan)).not.toContain("false");
  expect(plan).toMatchObject({
    remote_control: true,
    remote_lock: true,
    estimated_runhour: true,
    // Months.
    maximum_pre_defined_report_time_aggr_allowed: 36,
    // The tiles and trends of the dashboard, and what it says of the last run.
    dashboard_view_section: {
      dashboard_parameters: [
        "rnhr",
        "fuel_consumption",
        "enrg",
        "enrg_per_fuel_consumption",
        "fuel_consumption_per_rnhr",
      ],
      last_dg_run_parameters: ["rnhr", "fuel_consumption", "enrg", "load_percentage"],
    },
    detailed_view_section: { today_section: ["rnhr", "fuel_consumption", "enrg"] },
    reports: {
      fault_report: true,
      download_format: ["pdf", "csv", "xlsx"],
      daily_report_summary_params: expect.arrayContaining(["rnhr", "enrg", "fuel_filled", "fuel_theft"]),
    },
  });
});

test.each([
  ["a plan of its own", { application_id: 16, template_id: 24, plan_details: { dashboard: true } }],
  ["air-quality stations", { application_id: 6, template_id: 21, plan_details: {} }],
])("a customer with %s keeps what it has", (_name, record) => {
  expect(withDefaultPlan(record)).toBe(record);
});
