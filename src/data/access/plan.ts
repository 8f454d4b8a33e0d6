import type { AccessKey, PlanDetails, UserAccess } from "../records/access";

/** The switch of the plan that each feature carries. */
const switchOfFeature = {
  "Reports:Customized": "reports",
  "AccessData:Dashboard": "dashboard",
  "AccessData:DetailedView": "detailed_view",
  "AccessData:RealtimeView": "realtime",
  "AccessData:PanelView": "panel_view",
  "AlertManagement:AlertManagement": "alert_management",
  "UserManagement:UserManagement": "user_management",
  "ThingManagement:ThingManagement": "thing_management",
  "RemoteControl:RemoteControl": "remote_control",
  "RemoteLock:RemoteLock": "remote_lock",
} as const satisfies Record<AccessKey, keyof PlanDetails>;

/** The customer's plan without the switches whose feature the customer lacks. */
export function getFinalPlanDetails(record: UserAccess): PlanDetails | undefined {
  const plan = record.plan_details;
  const features = record.features ?? [];
  if (plan && features.length > 0 && record.plan_customizable === 1) {
    for (const [feature, field] of Object.entries(switchOfFeature)) {
      if (!features.includes(feature as AccessKey)) plan[field] = false;
    }
  }
  return plan;
}
