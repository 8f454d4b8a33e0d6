import { listOf } from "@/data/lenient";
import { portalOf } from "@/data/page-paths";
import type { PlatformDashboardData } from "@/data/records";
import { thingPin } from "@/kit/maps/pictures";
import type { MapPin } from "@/kit/maps/PinGroups";

type Data = Partial<PlatformDashboardData>;

export interface ThingPointer extends MapPin {
  thing: PlatformDashboardData["things_array"][number];
}

export function getMapData({ things_array }: Data): ThingPointer[] {
  const [online, offline] = [thingPin("dot", "running"), thingPin("dot", "notConnected")];
  return listOf(things_array).map((thing) => ({
    id: thing.id,
    lat: thing.lat,
    lng: thing.long,
    hoverText: thing.name,
    icon: Number(thing.status_code) === 1 ? online : offline,
    thing,
  }));
}

/** Empty for a thing whose application has no portal. */
export function getDashBoardURL({ application_id, client_id }: ThingPointer["thing"], { apps_array }: Data) {
  const slug = listOf(apps_array).find(({ id }) => Number(id) === Number(application_id))?.slug;
  return slug && client_id ? portalOf(slug, client_id) : "";
}

export const customerNameOf = ({ client_id }: ThingPointer["thing"], { client_array, vendor_array }: Data) =>
  [...listOf(client_array), ...listOf(vendor_array)].find(({ id }) => Number(id) === Number(client_id))?.name;
