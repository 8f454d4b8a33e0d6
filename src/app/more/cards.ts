import { compact } from "es-toolkit";
import { type AccessKey, CustomerSpecificIds, CustomerType, type PageProps, viewerOf } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { livesInOrders } from "../access/customer-facts";

export interface MoreCard {
  label: string;
  /** Name of one of the kit's icons. */
  icon: string;
  url: string;
}

type PlatformProps = Pick<PageProps, "client_id" | "application_id" | "customer_type" | "enabled_features">;

/** Management pages of the platform's owner and its partners. */
export function platformCards({
  client_id,
  application_id,
  customer_type,
  enabled_features,
}: PlatformProps): MoreCard[] {
  const isOwner = viewerOf({ application_id }).side === "owner";
  const rents = customer_type?.includes(CustomerType.rentalPartner);
  const has = (...keys: AccessKey[]) => keys.some((key) => enabled_features.includes(key));
  const card = (label: string, icon: string, page: string): MoreCard => ({
    label,
    icon,
    url: getPagePath({ client_id, application_id }, page),
  });

  return compact([
    livesInOrders({ client_id, customer_type }) && card("Customers", "bank", "customer-management"),
    (isOwner || has("DeviceManagement:View", "DeviceManagement:DeviceManagement")) &&
      card("Devices", "tablet", "devices/assigned"),
    (isOwner ||
      has("ThingManagement:ThingAdd", "ThingManagement:ThingList", "ThingManagement:ThingManagement")) &&
      card("Things", "apartment", "things"),
    rents && has("InventoryManagement:InventoryManagement") && card("Inventory", "inbox", "rental-inventory"),
    rents &&
      has("ThingsRental:ThingsRental") &&
      has("AlertManagement:AlertManagement") &&
      card("Alerts", "alert", "alerts-management"),
    card("Users", "team", "user-management/users/view"),
    (isOwner || has("ServiceManagement:ServiceManagement")) && card("Services", "file-done", "work-orders"),
  ]);
}

/** Management pages of customers with things of any kind. */
export const customerCards = ({ client_id }: Pick<PageProps, "client_id">): MoreCard[] =>
  compact([
    { label: "Things", icon: "apartment", url: "/dg-monitoring/things" },
    { label: "Alerts", icon: "alert", url: "/dg-monitoring/alerts" },
    { label: "Users", icon: "team", url: "/dg-monitoring/user-management/users/view" },
    Number(client_id) !== CustomerSpecificIds.clientWithoutWorkOrders && {
      label: "Work Orders",
      icon: "file-done",
      url: "/dg-monitoring/work-orders",
    },
    { label: "Notifications", icon: "file-done", url: "/dg-monitoring/user-notifications" },
  ]);
