import { getPagePath } from "@/data/page-paths";
import type { ThingDevice } from "@/data/records";
import type { DevicePageProps } from "@/devices";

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
