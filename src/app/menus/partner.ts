import { compact } from "es-toolkit";
import {
  hasViewAccess,
  supportedViewsPage,
  viewDataAccess,
  type MenuEntry,
  type SubmenuEntry,
} from "@/data/access";
import { livesInOrders } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { getDashboardPath } from "./dashboards";
import { holds } from "./menu";
import { subscriptionKeys } from "./owner";

const entry = (key: string, icon_type: string, page_name: string, path: string): MenuEntry => ({
  key,
  icon_type,
  page_name,
  url: `/iot-platform${path}`,
});

/** An entry that opens its lines, or leads straight to the only one. */
function group(
  key: string,
  icon_type: string,
  page_name: string,
  lines: SubmenuEntry[],
  alternativeKeys?: string[],
): MenuEntry | undefined {
  if (lines.length <= 1) return lines[0] && { key, icon_type, page_name, url: lines[0].url };
  return { key, icon_type, page_name, url: "", submenu_items: lines, alternativeKeys };
}

const views = [
  ["map-view", "Map View"],
  ["real-time", "Real Time"],
  ["detailed-view", "Detailed View"],
  ["panel-view", "Panel View"],
  ["asset-dashboard", "Asset Dashboard"],
  ["trip-view", "Trip View"],
] as const;

const line = (key: string, name: string, path: string): SubmenuEntry => ({
  key,
  name,
  url: `/iot-platform${path}`,
});

/** The menus of a partner: what the partner watches, rents out, sells and looks after. */
export function partnerEntries(access: AccessState): { side: MenuEntry[]; phone: MenuEntry[] } {
  const features = access.enabled_features;
  const rents = holds(features, "ThingsRental:ThingsRental");
  const seesData = viewDataAccess(access);
  const hasThingsDashboard = seesData && supportedViewsPage(access, "dashboard") !== false;
  const dashboardPath = getDashboardPath(access, hasThingsDashboard);
  const viewLines = views
    .filter(([view]) => seesData && supportedViewsPage(access, view) !== false)
    .map(([view, name]) => line(view, name, `/dg-monitoring/${view}`));

  const orders = rents && entry("rental-orders", "shopping-cart", "Orders", "/rental-orders");
  const customers = entry("customer-management", "bank", "Customers", "/customer-management/");
  const reports = entry("reports", "file-text", "Reports", "/reports");

  return {
    side: compact([
      group(
        "dashboard",
        "layout",
        "Dashboard",
        compact([
          rents && line("order-dashboard", "Order Dashboard", "/order-dashboard"),
          holds(features, "Dashboard:Dashboard") &&
            line("iot-platform/dashboard", "OEM Dashboard", "/dashboard"),
          hasThingsDashboard &&
            line("dg-monitoring/dashboard", "Things Dashboard", "/dg-monitoring/dashboard"),
        ]),
      ),
      group("dg-monitoring", "desktop", "Views", viewLines),
      orders,
      rents && entry("rental-assets", "car", "Rental Things", "/rental-assets"),
      holds(features, "InventoryManagement:InventoryManagement") &&
        entry("rental-inventory", "inbox", "Inventory", "/rental-inventory"),
      customers,
      reports,
      holds(features, "DeviceManagement:View", "DeviceManagement:DeviceManagement") &&
        entry("devices", "tablet", "Devices", "/devices/assigned"),
      holds(
        features,
        "ThingManagement:ThingAdd",
        "ThingManagement:ThingList",
        "ThingManagement:ThingManagement",
      ) && entry("things", "apartment", "Things", "/things"),
      holds(features, "FirmwareManagement:FirmwareManagement") &&
        entry("firmware-management", "qrcode", "Firmwares", "/firmware-management/"),
      holds(features, "AlertManagement:AlertManagement") &&
        entry("alerts-management", "alert", "Alerts", "/alerts-management"),
      entry("users", "team", "Users", "/user-management/users/view"),
      entry("change_log", "history", "Audit", "/change-logs"),
      entry("Notifications", "bell", "Notifications", "/user-notifications"),
      holds(features, "ServiceManagement:ServiceManagement") &&
        entry("Services", "file-done", "Services", "/work-orders"),
      hasViewAccess(access.customer_access, subscriptionKeys) &&
        group(
          "billing",
          "dollar",
          "Billing",
          [
            line("subscriptions", "Subscriptions", "/subscriptions"),
            line("billing-management", "Invoices", "/billing-management"),
          ],
          ["subscriptions"],
        ),
    ]),
    phone: compact([
      dashboardPath !== "" && entry("dashboard", "layout", "Dashboards", `/${dashboardPath}`),
      viewLines[0] && { ...entry("dg-monitoring", "desktop", "Views", ""), url: viewLines[0].url },
      livesInOrders(access) && orders ? orders : customers,
      reports,
      entry("more", "menu", "More", "/more"),
    ]),
  };
}
