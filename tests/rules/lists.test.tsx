import { beforeEach, test, vi } from "vitest";
import { holdsTheChosenNumber, type List, opensItsOwn, sendsItsOwn, showsWhatIsAsked } from "./lists";

/** Who sees a list, and where; and what it has beside filters that its rows name. */
const lists: Record<string, List> = {
  users: { account: "generic", address: "/user-management/users/view", sorts: true },
  things: {
    account: "rental",
    address: "/iot-platform/things",
    sorts: true,
    leaves: { "All Clients": "their owner's, too" },
  },
  devices: {
    account: "installer",
    address: "/iot-platform/devices/assigned",
    sorts: true,
    leaves: { "All Applications": "no row names it" },
  },
  "unassigned devices": {
    account: "partner",
    address: "/iot-platform/devices/unassigned",
    choices: { Project: "Hospital Rollout", "Device Status": "Inactive" },
    leaves: { "Device Status": "each row names both states" },
  },
  customers: {
    account: "owner",
    address: "/kelvra-x/customer-management",
    choices: { "Account Type": "Sandbox", "Customer Status": "Archived" },
    leaves: {
      "Search by Customer Name": "partners are always there",
      Partner: "groups don't name theirs",
      Applications: "rows name the first ones",
      "Customer Status": "active ones don't name it",
      "Customer Type": "no row names it",
      "Customer Success": "no row names it",
      "Sales Owner": "no row names it",
    },
  },
  "a partner's customers": {
    account: "plain",
    address: "/iot-platform/customer-management",
    sorts: true,
    leaves: { Applications: "rows name the first ones" },
  },
  "customers on a phone": {
    account: "plain",
    address: "/iot-platform/customer-management",
    onPhone: true,
    leaves: { Applications: "no card names them" },
  },
  "rental orders": {
    account: "partner",
    address: "/iot-platform/rental-orders",
    choices: { "Date range": "Last 30 Days" },
  },
  "rental orders on a phone": {
    account: "rental",
    address: "/iot-platform/rental-orders",
    onPhone: true,
    choices: { "Date range": "Last 30 Days" },
    leaves: { "Search by Order ID": "cards begin with the customer" },
  },
  "test drives": {
    account: "showroom",
    address: "/iot-platform/rental-orders",
    leaves: { "Date range": "as for rental orders" },
  },
  bills: { account: "partner", address: "/iot-platform/billing-management" },
  "rental assets": {
    account: "partner",
    address: "/iot-platform/rental-assets",
    choices: { "Data Availability": "Data Availability 60 - 90%" },
  },
  "a small partner's rental assets": {
    account: "rental",
    address: "/iot-platform/rental-assets",
    sorts: true,
    leaves: {
      "Data Availability": "rows say how much",
      "Lifetime Runhour": "one that is unknown counts as 0",
    },
  },
  "rental inventory": { account: "partner", address: "/iot-platform/rental-inventory" },
  products: {
    account: "owner",
    address: "/kelvra-x/hardware-production/production-inventory/products/",
    sorts: true,
    leaves: { "Date range": "as for circuits", "Search by": "belongs to the search", QC: "by how far it is" },
  },
  circuits: {
    account: "owner",
    address: "/kelvra-x/hardware-production/production-inventory/circuits/",
    choices: { "Date range": "This Month" },
    leaves: { "Search by": "belongs to the search" },
  },
  "work orders": {
    account: "generic",
    address: "/work-orders",
    choices: { "Date range": "This Week" },
    leaves: { "Work-Order Type": "each has a list of its own", "Assigned to": "rows also name who is told" },
  },
  "work orders on a phone": {
    account: "generic",
    address: "/work-orders",
    onPhone: true,
    leaves: { "Work-Order Type": "each has a list of its own", "Assigned to": "no card names them" },
  },
  "compliance workflows": {
    account: "generic",
    address: "/workflow/compliance",
    choices: { "Select workflow category": "Power Failure" },
  },
  calibrations: {
    account: "generic",
    address: "/workflow/calibration",
    choices: { "Date range": "This Week", "Select Status": "Pending" },
    leaves: { "Select Thing Category": "all are of one" },
  },
  subscriptions: {
    account: "owner",
    address: "/kelvra-x/subscriptions",
    sorts: true,
    leaves: { "Thing Type": "its long list isn't drawn whole" },
  },
  "a renter's orders": { account: "renter", address: "/rental-summary" },
  deliveries: { account: "dispensers", address: "/dashboard" },
  trips: { account: "lean", address: "/trip-view/trips", choices: { "Date range": "This Week" } },
  notifications: {
    account: "lean",
    address: "/user-notifications",
    choices: { "All Categories": "Faults" },
  },
  "the change log": { account: "owner", address: "/kelvra-x/change-logs" },
  "the panel view": {
    account: "pellmora",
    address: "/panel-view",
    choices: { "Thing Type": "Air Monitor" },
  },
  "the dashboard's machines": { account: "lean", address: "/dashboard" },
  "the drawer of things": { account: "lean", address: "/detailed-view", behind: "Other things" },
  "alert rules": {
    account: "lean",
    address: "/alerts",
    choices: { "All rules": "Faults", "Filter by status": "Active Templates" },
  },
};
// Rows tell minutes, and none may turn between two looks at them.
const morning = Date.now();
beforeEach(() => void vi.setSystemTime(morning));

test.each(Object.entries(lists))("%s: pages, filters, search and order are as asked", (_, list) =>
  showsWhatIsAsked(list),
);

test.each([
  ["generic", "/workflow/calibration"],
  ["dispensers", "/dashboard"],
])("%s at %s: a page holds as many rows as are chosen", holdsTheChosenNumber);

const inventory = "/kelvra-x/hardware-production/production-inventory/circuits/";

test.each([
  ["generic", "/user-management/users/view", "Edit"],
  ["plain", "/iot-platform/customer-management", "Edit"],
  ["partner", "/iot-platform/rental-inventory", "Edit"],
  ["partner", "/iot-platform/rental-inventory", "Adjust Stock"],
  ["owner", inventory, "QC Test"],
  ["owner", inventory, "Edit"],
  ["generic", "/workflow/compliance", "Flat readings"],
  ["generic", "/workflow/calibration", "Open calibration"],
])('%s at %s: what a row\'s "%s" opens is about this row', opensItsOwn);

test.each([
  ["generic", "/user-management/users/view", "Delete"],
  ["plain", "/iot-platform/customer-management", "Deactivate"],
  ["plain", "/iot-platform/customer-management", "Delete"],
  ["rental", "/iot-platform/things", "is active"],
  ["partner", "/iot-platform/devices/unassigned", "is active"],
  ["partner", "/iot-platform/rental-inventory", "Delete"],
  ["owner", inventory, "Delete"],
  ["lean", "/work-orders", "Ignore"],
  ["lean", "/work-orders", "Complete"],
])('%s at %s: what a row\'s "%s" sends is about this row', sendsItsOwn);
