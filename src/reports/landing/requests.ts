import { getCustomerInfo } from "@/data/endpoints/customers";
import { getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { ThingCategoryId } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";

/** Said below the tiles that are known. */
export const SOME_MISSING = "Some reports could not be listed.";

/** Alerts by SMS and WhatsApp are paid for one by one, so there is a report of their use. */
export async function sendsMessages({ client_id, application_id }: ClientApplication): Promise<boolean> {
  const { application_details } = await replyOf(getCustomerInfo(client_id));
  const application = listOf(application_details).find(
    (one) => Number(one.application_id) === Number(application_id),
  );
  return listOf(application?.alert_delivery_media).some(
    (medium) => medium === "sms" || medium === "whatsapp",
  );
}

export async function hasGenerators({ client_id, application_id }: ClientApplication): Promise<boolean> {
  const { things } = await replyOf(
    getVendorThingsList({ vendor_id: client_id, application_id }, "?lite=true"),
  );
  return listOf(things).some(({ category }) => category === ThingCategoryId.generator);
}
