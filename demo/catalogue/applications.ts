import type { AccessKey } from "@/data/access";
import type { ApplicationCatalogue, ApplicationPlan, FeatureGroup } from "@/data/records";
import { applicationNames } from "../access";

/** Everybody has it; it is ticked for a new customer; it has to be asked for. */
type Kind = "always" | "usual" | "extra";

const group = (group_name: string, kind: Kind, features: Record<AccessKey, string>): FeatureGroup => {
  const flags = { is_optional: Number(kind !== "always"), is_selected: Number(kind !== "extra") };
  return {
    group_name,
    group_type: kind === "extra" ? "additional" : "general",
    ...flags,
    feature_list: Object.entries(features).map(([key, feature_name]) => ({
      feature_key: key as AccessKey,
      feature_name,
      ...flags,
    })),
  };
};

const single = (name: string, kind: Kind, key: AccessKey) => group(name, kind, { [key]: name });

const basics = [
  group("Monitoring", "always", {
    "AccessData:Dashboard": "Dashboard",
    "AccessData:DetailedView": "Detailed View",
  }),
  single("User Management", "usual", "UserManagement:UserManagement"),
  single("Thing Management", "usual", "ThingManagement:ThingManagement"),
  single("Alert Management", "usual", "AlertManagement:AlertManagement"),
];

const generatorGroups = [
  ...basics,
  single("Panel View", "extra", "AccessData:PanelView"),
  single("Real Time View", "extra", "AccessData:RealtimeView"),
  group("Reports", "extra", {
    "Reports:Customized": "Custom Reports",
    "Reports:Scheduled": "Scheduled Reports",
  }),
  group("Remote Access", "extra", {
    "RemoteControl:RemoteControl": "Remote Control",
    "RemoteLock:RemoteLock": "Remote Lock",
  }),
  single("Service Management", "extra", "ServiceManagement:ServiceManagement"),
];

const partnerGroups = [
  single("Dashboard", "usual", "Dashboard:Dashboard"),
  single("Customer Management", "always", "IndustryManagement:IndustryManagement"),
  group("Users", "extra", {
    "UserManagement:UserManagement": "User Management",
    "UserManagement:Territory": "Territories",
  }),
  single("Device Management", "extra", "DeviceManagement:DeviceManagement"),
  single("Firmware Management", "extra", "FirmwareManagement:FirmwareManagement"),
  single("Thing Management", "extra", "ThingManagement:ThingManagement"),
  single("Customers' Views", "extra", "AccessThingData:AccessThingData"),
  single("Service Management", "extra", "ServiceManagement:ServiceManagement"),
  single("Rental", "extra", "ThingsRental:ThingsRental"),
  single("Alerts", "extra", "AlertManagement:AlertManagement"),
  single("Inventory Management", "extra", "InventoryManagement:InventoryManagement"),
];

export const BASIC = 1;
export const ADVANCE = 2;
const PREMIUM = 3;
export const ENTERPRISE = 17;

const plan = (plan_id: number, plan_name: string, plan_description: string): ApplicationPlan => ({
  plan_id,
  plan_name,
  plan_description,
  plan_order: plan_id,
  is_preferred: Number(plan_id === BASIC),
  is_customizable: plan_id === ENTERPRISE,
});

const generatorPlans = [
  plan(BASIC, "Basic", "Dashboard, detailed view, alerts and users"),
  plan(ADVANCE, "Advance", "Basic Plan + panel and real time views, custom reports, remote control and lock"),
  plan(PREMIUM, "Premium", "Advance Plan + scheduled reports and service management"),
  plan(ENTERPRISE, "Enterprise", "Features chosen one by one"),
];

const advance: AccessKey[] = [
  "AccessData:PanelView",
  "AccessData:RealtimeView",
  "Reports:Customized",
  "RemoteControl:RemoteControl",
  "RemoteLock:RemoteLock",
];

/** What a standard plan brings, whichever features were named beside it. */
export const featuresOfPlan: Partial<Record<number, AccessKey[]>> = {
  [ADVANCE]: advance,
  [PREMIUM]: [...advance, "Reports:Scheduled", "ServiceManagement:ServiceManagement"],
};

const application = (id: number, plans: ApplicationPlan[], feature_groups: FeatureGroup[]) => ({
  id,
  name: applicationNames[id]!,
  plans,
  features: { feature_groups },
});

const simplePlans = [
  plan(BASIC, "Basic", "Dashboard, detailed view, alerts and users"),
  plan(ADVANCE, "Advance", "Basic Plan + real time view and custom reports"),
];

const templates: [id: number, application_id: number, name: string][] = [
  [17, 16, "Generators"],
  [19, 16, "Cell towers"],
  [21, 16, "Fuel tanks"],
  [24, 16, "Generators, variant"],
  [2, 1, "Pollution stations"],
  [4, 4, "Energy meters"],
  [6, 6, "Air quality"],
  [18, 17, "Partners"],
];

/** All that the platform owner sells. */
export const catalogue: ApplicationCatalogue = {
  applications: [
    application(16, generatorPlans, generatorGroups),
    application(1, simplePlans, basics),
    application(4, simplePlans, basics),
    application(6, simplePlans.slice(0, 1), basics),
    application(17, [], partnerGroups),
  ],
  templates: templates.map(([id, application_id, name]) => ({ id, application_id, name })),
};
