import { sortBy } from "es-toolkit";
import type { Id } from "@/data/requests/endpoint";
import type { CustomerInfo } from "@/data/records";
import { settings } from "@/data/settings";

export interface ApplicationTile {
  id: number;
  name: string;
  address: string;
}

/** Some applications stand on web hosts of their own. */
export function addressOf(name: string, client_id: Id): string {
  const segment = name.toLowerCase().replace(/\s+/g, "-");
  if (segment === "flood-monitoring") return settings.FLOOD_WEB_APP_URL;
  const host =
    segment === "pollution-monitoring" ? settings.POLLUTION_WEB_APP_URL : settings.PLATFORM_WEB_APP_URL;
  return `${host}/enterprise/${client_id}/${segment}/`;
}

/** The customer's applications that the user may open, without the one that is open. */
export function otherApplications(
  { contact_details = [], application_details = [] }: CustomerInfo,
  { user_id, client_id, application_id }: { user_id?: Id; client_id: Id; application_id: number },
): ApplicationTile[] {
  const user = contact_details.find(({ contact_id }) => String(contact_id) === String(user_id));
  const offered = (user?.application_subscribed ?? []).map(Number).filter((id) => id !== application_id);
  const tiles = application_details
    .filter((application) => offered.includes(Number(application.application_id)))
    .map(({ application_id: id, application_name: name = "" }) => ({
      id: Number(id),
      name,
      address: addressOf(name, client_id),
    }));
  return sortBy(tiles, [({ name }) => name.toLowerCase()]);
}
