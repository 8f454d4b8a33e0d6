import { ApplicationCode, CustomerType, viewerOf } from "@/data/access";
import { isPellmoraVendor } from "@/data/categories";
import { getPagePath, readQuery } from "@/data/page-paths";
import type { Customer } from "@/data/records";
import { settings } from "@/data/settings";
import type { DevicePageProps } from "@/devices";
import { mayListThings } from "../list/list-view";
import type { ThingDraft } from "./draft/draft";

/** Under whose name the page asks: it differs from request to request, and by who is signed in. */

/** The only application whose thing types are offered. */
export const APPLICATION = ApplicationCode.generatorMonitoring;

/** Whom the address names, also one that can't be chosen. */
export const customerOfAddress = ({ match, location }: DevicePageProps) =>
  Number(readQuery(location.search)["customer_id"]) || Number(match.params["customer_id"]) || undefined;

export function routeIdsOf(page: DevicePageProps) {
  const { params } = page.match;
  return {
    customer_id: customerOfAddress(page) ?? (Number(page.customer_id) || 0),
    application_id: Number(params["application_id"]) || APPLICATION,
    thing_id: Number(params["thing_id"]) || 0,
  };
}

export const checkUserisEndCustomer = (page: DevicePageProps) => viewerOf(page).side === "customer";

export const checkPellmoraCustomer = (page: DevicePageProps) =>
  [page.client_id, page.vendor_id].some(isPellmoraVendor);

export const checkVestrelCustomer = (page: DevicePageProps) =>
  [page.client_id, page.vendor_id].some((id) => settings.VESTREL_CLIENT_IDS.includes(Number(id)));

export const isRentalCustomer = (customer?: Customer) =>
  Boolean(customer?.customer_type?.includes(CustomerType.rentalPartner));

export function partiesOf(page: DevicePageProps, { stored, fields, is_rental }: ThingDraft) {
  const { side } = viewerOf(page);
  const client = Number(page.client_id);
  const chosen = fields.customerName ?? 0;
  // A rental thing belongs to the partner that rents it out.
  const holder = side === "customer" || (is_rental && side === "partner") ? client : chosen;
  const partner = (is_rental && side === "owner" ? chosen : fields.vendorName) || client;
  return {
    category: fields.thingType,
    application: stored ? routeIdsOf(page).application_id : APPLICATION,
    holder,
    customer: stored ? chosen : holder,
    /** Has the stock of devices, and the system templates. */
    supplier: side === "partner" ? client : partner,
    templatesOwner: side === "customer" || (is_rental && side === "partner") ? client : partner,
    detailsOwner: is_rental ? client : chosen,
    /** Decides which thing types may be used. */
    limiter: side === "owner" ? fields.vendorName : client,
    assigner: side === "owner" ? chosen : client,
    /** Whose customers may rent it. */
    lessor: stored && is_rental && side !== "customer" ? holder : undefined,
  };
}

export type Parties = ReturnType<typeof partiesOf>;

export function listPathOf(page: DevicePageProps) {
  if (!mayListThings(page)) return getPagePath(page, "customer-management/");
  const within = `customer-management/${page.customer_id}/applications/${routeIdsOf(page).application_id}`;
  return getPagePath(page, page.is_application_filter ? `${within}/things/list` : "things");
}
