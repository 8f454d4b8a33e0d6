import { expect, test } from "vitest";
import type { MenuEntry } from "@/data/access";
import type { PageRoute } from "../routes";
import { findCurrentEntry, findPhoneEntry } from "./current-entry";

const entry = (key: string, url: string, submenu_items?: MenuEntry["submenu_items"]): MenuEntry => ({
  key,
  url,
  icon_type: key,
  page_name: key,
  submenu_items,
});

const menu = [
  entry("dashboard", "/dashboard"),
  entry("panel", "/panel-view?view=panel"),
  entry("things", "/things"),
  entry("assets", "/hub/rental-assets"),
  entry("devices", "/devices/assigned"),
  entry("reports", "/reports"),
  entry("users", "/user-management/users/view"),
  entry("billing", "", [
    { key: "subscriptions", name: "Subscriptions", url: "/subscriptions/" },
    { key: "invoices", name: "Invoices", url: "/invoices" },
  ]),
];

const route = (key: string, ...paths: string[]) =>
  paths.map((path) => ({ key, path, exact: true }) as unknown as PageRoute);

const routes = [
  ...route("Dashboard", "/dashboard", "/dg-monitoring", "/"),
  ...route("Users", "/user-management/users/view", "/user-management/roles/view"),
  ...route("ThingsReport", "/things-report"),
  ...route("Hub", "/views/map", "/views/dashboard"),
];

test.each([
  ["its own address", "/things", { key: "things" }],
  ["an address below its own", "/things/12/edit", { key: "things" }],
  ["its own address behind an application's path", "/dg-monitoring/panel-view", { key: "panel" }],
  ["a thing below its customer", "/hub/customers/3/applications/16/rental-assets/7/x", { key: "assets" }],
  ["a line of a group", "/subscriptions", { key: "billing", lineKey: "subscriptions" }],
  ["the landing page's other address", "/dg-monitoring", { key: "dashboard" }],
  ["the landing page before it is renamed", "/", { key: "dashboard" }],
  ["another address of the same page", "/user-management/roles/view", { key: "users" }],
  ["the territories", "/user-management/territory/view", { key: "users" }],
  ["a device in stock", "/devices/unassigned/7/edit", { key: "devices" }],
  ["a partner's own report", "/iot-platform/partner-reports/dg-status-report", { key: "reports" }],
  ["an address that only begins alike", "/things-report", undefined],
  ["a dashboard as phones have it", "/iot-dashboard", { key: "dashboard" }],
  ["no page at all", "/nowhere", undefined],
])("the current entry: %s", (_name, pathname, current) => {
  expect(findCurrentEntry(menu, pathname, routes)).toEqual(current);
});

test.each([
  ["/panel-view", "map-view"],
  ["/invoices", "billing"],
  ["/things", "more"],
  ["/real-time", "dashboard"],
  ["/views/dashboard", "dashboard"],
])("on a phone's bar %s belongs to %s", (pathname, key) => {
  const bar = ["dashboard", "map-view", "billing", "more"].map((name) => entry(name, `/${name}`));
  bar.push(entry("views", "/views/map"));
  const side = [
    entry("dashboard", "", [{ key: "things", name: "Things Dashboard", url: "/views/dashboard" }]),
    ...menu.filter((one) => one.key !== "panel"),
    entry("panel-view", "/panel-view"),
  ];
  expect(findPhoneEntry(bar, side, pathname, routes)?.key).toBe(key);
});
