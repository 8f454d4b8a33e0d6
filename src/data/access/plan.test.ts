import { expect, test } from "vitest";
import type { AccessKey, PlanDetails } from "../records/access";
import { getFinalPlanDetails } from "./plan";

const planOf = (): PlanDetails => ({
  reports: { daily_report: true },
  dashboard: true,
  detailed_view: true,
  realtime: true,
  panel_view: true,
  alert_management: true,
  user_management: true,
  thing_management: true,
  thing_addition: true,
  remote_control: true,
  remote_lock: true,
});
const features: AccessKey[] = [
  "AccessData:Dashboard",
  "AccessData:PanelView",
  "UserManagement:UserManagement",
  "RemoteControl:RemoteControl",
];

test("a plan made to measure lacks what the customer's features lack", () => {
  const record = { plan_customizable: 1, features, plan_details: planOf() };
  expect(getFinalPlanDetails(record)).toEqual({
    ...planOf(),
    reports: false,
    detailed_view: false,
    realtime: false,
    alert_management: false,
    thing_management: false,
    remote_lock: false,
  });
  const others: AccessKey[] = [
    "Reports:Customized",
    "AccessData:DetailedView",
    "AlertManagement:AlertManagement",
    "RemoteLock:RemoteLock",
  ];
  expect(getFinalPlanDetails({ plan_customizable: 1, features: others, plan_details: planOf() })).toEqual({
    ...planOf(),
    dashboard: false,
    realtime: false,
    panel_view: false,
    user_management: false,
    thing_management: false,
    remote_control: false,
  });
});

test.each([
  ["a plan off the shelf", { plan_customizable: 0, features }],
  ["a plan of a customer without features", { plan_customizable: 1, features: [] }],
])("%s stays as it came", (_, record) => {
  expect(getFinalPlanDetails({ ...record, plan_details: planOf() })).toEqual(planOf());
});
