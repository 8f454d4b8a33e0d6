import { type PageProps, type UserAccess, viewerOf } from "@/data/access";
import { propsOnBehalf, type ShownCustomer } from "@/data/on-behalf";
import { type HubProps, readQueryId } from "@/data/page-paths";
import type { Customer } from "@/data/records";
import { hasOnlyCustomerType4 } from "../hub/viewer";

export const isScheduleReport = (partner: PageProps) =>
  viewerOf(partner).side === "owner" || partner.enabled_features.includes("Reports:Scheduled");

export const customerIdIn = (search: string) => readQueryId(search, "client_id");

/** The one in the address. Without: the one shown last; else who only rents things out, its own; else the first. */
export function selectedCustomer(partner: PageProps, customers: Customer[], last?: number): ShownCustomer {
  const known = customers.find(({ id }) => id === last);
  const first = known?.id ?? (hasOnlyCustomerType4(partner) ? undefined : customers[0]?.id);
  const id = customerIdIn(partner.location.search) ?? first ?? Number(partner.client_id);
  return customers.find((customer) => customer.id === id) ?? { id };
}

/** The page's own query stays, in front: only the last one goes along to the next page. */
export function queryWithCustomer(search: string, id: number): string {
  const own = search.split(/[?&]/).filter((part) => part && !/^(client_id|end_iot_views)=/.test(part));
  return `${own.length > 0 ? `?${own.join("&")}` : ""}?client_id=${id}`;
}

/** Whether a partner's reports show the machines that it rents out, or those of its customers. */
const rentalChoiceOf = (partner: PageProps): HubProps["is_rental_selected"] =>
  viewerOf(partner).side === "owner" ? "all" : hasOnlyCustomerType4(partner);

/** The props of the pages that show the reports of a customer. */
export function createDGProps(
  partner: PageProps,
  customer: ShownCustomer,
  access: UserAccess,
): PageProps & HubProps {
  return {
    ...propsOnBehalf(partner, customer, access),
    new_partner_reports: true,
    page_name: "reports",
    is_rental: String(hasOnlyCustomerType4(partner)),
    is_rental_selected: rentalChoiceOf(partner),
    fetch_vendor_list: customer.id === Number(partner.client_id),
    isScheduledReport: isScheduleReport(partner),
    parent_client_id: partner.client_id,
    parent_application_id: partner.application_id,
  };
}
