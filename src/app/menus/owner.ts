import { compact } from "es-toolkit";
import { hasViewAccess, type AccessKey, type MenuEntry, type SubmenuEntry } from "@/data/access";
import type { AccessState } from "../access/state";
import { t } from "../texts/t";

export const subscriptionKeys: AccessKey[] = [
  "SubscriptionManagement:SubscriptionManagement",
  "SubscriptionManagement:View",
  "SubscriptionTemplateManagement:SubscriptionTemplateManagement",
  "SubscriptionTemplateManagement:View",
];

const entry = (
  key: string,
  icon_type: string,
  page_name: string,
  path: string,
  more: Partial<MenuEntry> = {},
): MenuEntry => ({ key, icon_type, page_name, url: path && `/kelvra-x${path}`, ...more });

const line = (key: string, name: string, path: string, translate_key = key): SubmenuEntry => ({
  key,
  name,
  translate_key,
  url: `/kelvra-x${path}`,
});

const production = [
  entry("production-inventory", "layout", "Product Inventory", "/production-inventory/circuits/"),
  entry("sim_card", "layout", "SIM Card", "/not-found"),
  entry("projects", "layout", "Projects", "/production-inventory/projects/"),
  entry(
    "package-shipment",
    "layout",
    "Package & Shipment",
    "/production-inventory/package-shipment/packages/",
  ),
];

const clients = [
  entry("client-management", "layout", "Clients", "/client-management/"),
  entry("purchase-order", "layout", "Purchase Orders", "/client-management/purchase-order/"),
];

const devices = (access: AccessState) =>
  compact([
    entry("dashboard", "layout", "Dashboard", "", {
      submenu_items: [
        line("kelvra-x/dashboard", "OEM Dashboard", "/dashboard", "dashboard"),
        line("dg-monitoring/dashboard", "Things Dashboard", "/dg-monitoring/dashboard", "dashboard"),
      ],
    }),
    entry("dg-monitoring", "desktop", "Views", "", {
      translate_key: "dg-monitoring",
      alternativeKeys: ["trip-view"],
      submenu_items: [
        line("map-view", "Map View", "/dg-monitoring/map-view"),
        line("real-time", "Real Time", "/dg-monitoring/real-time"),
        line("detailed-view", "Detailed View", "/dg-monitoring/detailed-view"),
        line("panel-view", "Panel View", "/dg-monitoring/panel-view"),
        line("asset-dashboard", "Asset Dashboard", "/dg-monitoring/asset-dashboard"),
        line("trip-view", "Trip View", "/trip-view/trips", "trip_view"),
      ],
    }),
    entry("customer-management", "bank", "Customers", "/customer-management/"),
    entry("reports", "file-text", "Reports", "/reports"),
    entry("devices", "tablet", "Devices", "/devices"),
    entry("things", "apartment", "Things", "/things"),
    entry("firmware-management", "qrcode", "Firmwares", "/firmware-management/"),
    entry("hardware-production", "tool", "Production", "/hardware-production/production-inventory/circuits/"),
    entry("users", "team", "Users", "/user-management/users/view"),
    entry("change_log", "history", "Audit", "/change-logs"),
    entry("Notifications", "bell", "Notifications", "/user-notifications"),
    entry("Services", "file-done", "Services", "/work-orders", { translate_key: "services" }),
    hasViewAccess(access.customer_access, subscriptionKeys) &&
      entry("Billing", "dollar", "Billing", "/subscriptions", { translate_key: "billing" }),
  ]);

const devicesOnPhone = () => [
  entry("dashboard", "layout", "Dashboards", "/iot-dashboard"),
  entry("dg-monitoring", "desktop", "Views", "/dg-monitoring/map-view", { translate_key: "dg-monitoring" }),
  entry("customer-management", "bank", "Customers", "/customer-management/"),
  entry("reports", "file-text", t("reports"), "/reports", { name: "Reports" }),
  entry("more", "menu", "More", "/more", { translate_key: "more" }),
];

/** The menu of the platform owner's staff, by the kind of work that they have chosen. */
export function setKelvraXMenuGenerate(access: AccessState, variant?: "mobile"): MenuEntry[] {
  if (access.page_type === "production") return production;
  if (access.page_type === "client") return clients;
  if (access.page_type !== "device") return [];
  return variant === "mobile" ? devicesOnPhone() : devices(access);
}
