/*
 * Lists the rights that a role can be given, in named groups, each right with a key and a wording.
 * The table is written for easy reading and turned once, on loading, into the lists that the
 * access catalogue has.
 */
import type { AccessKey } from "@/data/access";
import type { AccessCatalogue } from "@/data/records";

/**
 * The outer names are shown as group headings, and the inner keys are what a role's `access`
 * holds. Renaming a key therefore cuts it off from the roles that carry it, while its wording can
 * change freely. A role may also hold keys that don't appear here, as some custom ones do with
 * "Workflow:Workflow".
 */
const groups: Record<string, Record<AccessKey, string>> = {
  View: { "View:View": "View" },
  Dashboards: {
    "Dashboard:Dashboard": "View the platform dashboard",
    "AccessThingData:AccessThingData": "View the data of things",
    "AccessThingData:TripView": "View trips",
  },
  Things: {
    "ThingManagement:View": "View things",
    "ThingManagement:ThingManagement": "Open thing management",
    "ThingManagement:Add": "Add things",
    "ThingManagement:Edit": "Edit things",
    "ThingManagement:Delete": "Delete things",
    "ThingManagement:ModifyConfigTemplateDetails": "Change configuration templates",
  },
  Devices: {
    "DeviceManagement:View": "View devices",
    "DeviceManagement:Assign": "Assign devices",
    "DeviceManagement:CustomCommand": "Send custom commands",
    "DeviceManagement:DeviceDeactivate": "Deactivate devices",
    "DeviceManagement:Delete": "Delete devices",
  },
  Firmware: { "FirmwareManagement:FirmwareManagement": "Manage firmware" },
  Customers: {
    "IndustryManagement:View": "View customers",
    "IndustryManagement:Add": "Add customers",
    "IndustryManagement:Edit": "Edit customers",
  },
  Subscriptions: {
    "SubscriptionManagement:View": "View subscriptions",
    "SubscriptionManagement:Add": "Add subscriptions",
    "SubscriptionManagement:Edit": "Edit subscriptions",
    "SubscriptionTemplateManagement:View": "View subscription templates",
    "SubscriptionTemplateManagement:Add": "Add subscription templates",
    "SubscriptionTemplateManagement:Edit": "Edit subscription templates",
  },
  "Create, edit, delete users.": {
    "UserManagement:Add": "Add users",
    "UserManagement:Edit": "Edit users",
    "UserManagement:Deactivate": "Activate and deactivate users",
    "UserManagement:Delete": "Delete users",
  },
  "Create, edit, delete user roles.": {
    "RoleManagement:Add": "Add roles",
    "RoleManagement:Edit": "Edit roles",
    "RoleManagement:Delete": "Delete roles",
  },
  Rental: { "ThingsRental:ThingsRental": "Manage rental orders" },
  Inventory: { "InventoryManagement:InventoryManagement": "Manage the inventory" },
  "Work orders": { "ServiceManagement:ServiceManagement": "Handle work orders" },
  Missions: {},
};

/**
 * Groups and rights come out in the order in which they are written above. A group without rights,
 * such as Missions, stays in the result with an empty list. The cast is needed because
 * `Object.entries` gives its keys as plain strings.
 */
export const rightsCatalogue: AccessCatalogue = {
  version: 3,
  access_groups: Object.entries(groups).map(([group_name, rights]) => ({
    group_name,
    access_list: Object.entries(rights).map(([key, name]) => ({ key: key as AccessKey, name })),
  })),
};
