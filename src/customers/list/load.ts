import { getClientCustomersList } from "@/data/endpoints/customers";
import { getClientUsersList } from "@/data/endpoints/users";
import { listOf } from "@/data/lenient";
import { type CustomersReply, fullNameOf } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import type { QueryValues } from "@/data/requests/send";
import type { Viewer } from "../viewer";
import { type CustomerListRow, customerRowsOf } from "./rows";

export interface Listing extends Pick<CustomersReply, "applications" | "customer_groups" | "vendors"> {
  /** None for all customers of all account types. */
  query?: QueryValues;
  rows: readonly CustomerListRow[];
}

export async function loadListing(
  { client_id, isRentalStore }: Viewer,
  query?: QueryValues,
): Promise<Listing> {
  const asked = isRentalStore ? { ...query, user_details: true } : query;
  const reply = await replyOf(getClientCustomersList(client_id, asked));
  const { applications, customer_groups, vendors } = reply;
  return { query, rows: customerRowsOf(reply), applications, customer_groups, vendors };
}

/** The platform owner's people, who look after customers. */
export async function loadStaff({ client_id, application_id }: Viewer) {
  const reply = await replyOf(getClientUsersList({ client_id, application_id }));
  return listOf(reply.user_details).map((user) => ({
    value: Number(user.contact_id),
    title: fullNameOf(user),
  }));
}
