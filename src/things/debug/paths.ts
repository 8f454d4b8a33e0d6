import type { AccessKey, PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import type { ThingDevice } from "@/data/records";
import { contextOf, type DevicePageProps } from "@/devices";

/** What the debug page needs of a list's row. */
export interface DebuggedThing {
  thing_id: number;
  thing_name: string;
  type_name?: string;
  customer_id: number;
  application_id: number;
  devices: readonly ThingDevice[];
}

export function thingDebugPath(
  page: DevicePageProps,
  thing_id: number,
  device_id = 0,
  is_rental_asset = false,
) {
  const within = page.is_application_filter ? `customer-management/${page.customer_id}/` : "";
  const list = is_rental_asset ? "rental-assets" : "things";
  return getPagePath(page, `${within}${list}/${thing_id}/devices/${device_id}/debug`);
}

const thingRights: AccessKey[] = [
  "ThingManagement:ThingAdd",
  "ThingManagement:ThingList",
  "ThingManagement:ThingManagement",
];

/** A partner must have the things list at all; the user a right to things, or to their devices. */
export const mayDebugThings = (page: PageProps) =>
  (contextOf(page) !== "partner" || thingRights.some((right) => page.enabled_features.includes(right))) &&
  page.getViewAccess([...thingRights, "DeviceManagement:View"]);
