import { getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { ThingCategoryId } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { channelsOf } from "../assets/alert-usage/channels";
import { loadAlertMedia } from "../assets/alert-usage/requests";

/** Said below the tiles that are known. */
export const SOME_MISSING = "Some reports could not be listed.";

/** Alerts by SMS and WhatsApp are paid for one by one, so there is a report of their use. */
export const sendsMessages = async (ids: ClientApplication) =>
  channelsOf(await loadAlertMedia(ids)).length > 0;

export async function hasGenerators({ client_id, application_id }: ClientApplication): Promise<boolean> {
  const { things } = await replyOf(
    getVendorThingsList({ vendor_id: client_id, application_id }, { lite: true }),
  );
  return listOf(things).some(({ category }) => category === ThingCategoryId.generator);
}
