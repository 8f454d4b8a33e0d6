import { getCustomerInfo } from "@/data/endpoints/customers";
import { listOf } from "@/data/lenient";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";

/** How an application delivers a client's alerts: "sms", "whatsapp", "email", … */
export async function loadAlertMedia({ client_id, application_id }: ClientApplication): Promise<string[]> {
  const { application_details } = await replyOf(getCustomerInfo(client_id));
  const application = listOf(application_details).find(
    (one) => Number(one.application_id) === Number(application_id),
  );
  return listOf(application?.alert_delivery_media);
}
