import { sortBy } from "es-toolkit";
import { addressOf } from "@/data/page-paths";
import type { Id } from "@/data/requests/endpoint";
import type { CustomerInfo } from "@/data/records";

export interface ApplicationTile {
  id: number;
  name: string;
  address: string;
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
