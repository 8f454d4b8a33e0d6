/*
 * Gives customer records their defaults. endCustomer lays the given fields over a full set of
 * values, and vendor goes through it with a partner's values slipped in between, so in both
 * whatever a caller gives wins.
 */
import { type AccessKey, defaultDgPlanDescription, type PlanDetails } from "@/data/access";
import type { DemoCustomer } from "./customer";

/* What a customer or a partner has unless it is given something else. */

export const monitoring: AccessKey[] = [
  "AccessData:Dashboard",
  "AccessData:DetailedView",
  "AccessData:PanelView",
  "AccessData:RealtimeView",
  "AccessThingData:AccessThingData",
  "AccessThingData:TripView",
  "Reports:Customized",
  "Reports:Scheduled",
  "AlertManagement:AlertManagement",
  "UserManagement:UserManagement",
  "ThingManagement:ThingManagement",
  "ServiceManagement:ServiceManagement",
  "RemoteControl:RemoteControl",
  "RemoteLock:RemoteLock",
];

export const partner: AccessKey[] = [
  ...monitoring,
  "IndustryManagement:IndustryManagement",
  "DeviceManagement:DeviceManagement",
  "DeviceManagement:View",
  "SubscriptionManagement:SubscriptionManagement",
  "Analytics:DataAvailability",
];

/**
 * The spread is shallow: each section written out here replaces the default one whole, so a key
 * left out of it is missing rather than inherited.
 */
export const leanPlan: PlanDetails = {
  ...defaultDgPlanDescription,
  reports: {
    daily_report: true,
    daily_report_summary_params: ["rnhr", "enrg"],
    daily_report_details_params: ["rnhr", "enrg"],
    fault_report: true,
    custom_report: true,
    download_format: ["pdf", "csv", "xlsx"],
  },
  estimated_runhour: false,
  dashboard_view_section: { map_gps_path: false, dashboard_parameters: ["rnhr", "enrg"], last_dg_run: false },
  detailed_view_section: {
    today_section: ["enrg", "rnhr"],
    last_dg_run_details: false,
    critical_trend_kpi: false,
  },
  remote_control: false,
  remote_lock: false,
};

export const places = {
  pune: { latitude: 18.52, longitude: 73.86, city: "Pune" },
  mumbai: { latitude: 19.08, longitude: 72.88, city: "Mumbai" },
  bengaluru: { latitude: 12.97, longitude: 77.59, city: "Bengaluru" },
  hyderabad: { latitude: 17.39, longitude: 78.49, city: "Hyderabad" },
  delhi: { latitude: 28.61, longitude: 77.21, city: "Delhi" },
  kolkata: { latitude: 22.57, longitude: 88.36, city: "Kolkata" },
  chennai: { latitude: 13.08, longitude: 80.27, city: "Chennai" },
  dubai: { latitude: 25.2, longitude: 55.27, city: "Dubai" },
  london: { latitude: 51.51, longitude: -0.13, city: "London" },
};

/**
 * The required fields are those that a customer must have and endCustomer has no default for.
 */
export type Given = Partial<DemoCustomer> & Pick<DemoCustomer, "id" | "name" | "vendor_id">;

/**
 * In Unix seconds. Date.UTC counts months from zero, so 5 is June.
 */
const FIRST_ADDED = Date.UTC(2021, 5, 1, 6) / 1000;

/**
 * Unless given, the date follows from the id and stays the same on each start: for id 3002, 3002 *
 * 37 % 1200 is 674 days after FIRST_ADDED. The default features, plan and place are shared
 * objects, so changing one in place changes it for all customers that have it.
 */
export const endCustomer = (given: Given): DemoCustomer => ({
  account_type: "production",
  status: "active",
  date_added_at: FIRST_ADDED + ((given.id * 37) % 1200) * 86_400,
  is_vendor: false,
  application_id: 16,
  template_id: 17,
  customer_type: [5],
  features: monitoring,
  plan: defaultDgPlanDescription,
  alert_media: ["email", "sms", "whatsapp", "mobile_app"],
  owns: {},
  around: places.pune,
  timezone: "Asia/Kolkata",
  ...given,
});

/**
 * An explicit undefined still overrides in a spread, so a partner has no plan unless given one;
 * leaving the key out would let the default plan through.
 */
export const vendor = (given: Given): DemoCustomer =>
  endCustomer({
    is_vendor: true,
    application_id: 17,
    customer_type: [2],
    features: partner,
    plan: undefined,
    ...given,
  });
