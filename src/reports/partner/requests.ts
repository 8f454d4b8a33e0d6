import { getClientCustomersList } from "@/data/endpoints/customers";
import { getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import type { QueryValues } from "@/data/requests/send";

/** The things of all the partner's customers. */
export async function loadPartnerThings(
  { client_id, application_id }: ClientApplication,
  query?: QueryValues,
) {
  const { things } = await replyOf(getVendorThingsList({ vendor_id: client_id, application_id }, query));
  return listOf(things);
}

export const loadCustomers = async ({ client_id }: ClientApplication) =>
  listOf((await replyOf(getClientCustomersList(client_id))).customers);
