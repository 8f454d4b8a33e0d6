import { CustomerSpecificIds, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { Customer } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { loadCatalogue } from "@/things";

/** Inside customer management they are that customer's. */
const vendorOf = (page: DevicePageProps) =>
  (page.is_application_filter && page.customer_id) || page.client_id;

export async function loadRentalThings(page: DevicePageProps) {
  const vendor = { vendor_id: vendorOf(page), application_id: page.application_id };
  return listOf((await replyOf(getVendorThingsList(vendor, { rental: true }))).things);
}

export async function loadNames(page: DevicePageProps) {
  const partner = viewerOf(page).side === "owner" ? CustomerSpecificIds.platformOwnerClient : page.client_id;
  const [catalogue, { customers }] = await Promise.all([
    loadCatalogue(page.application_id),
    replyOf(getClientCustomersList(partner)),
  ]);
  // A vendor owns what it rents out, and is not among its own customers.
  const own = { id: Number(page.client_id), name: page.client_name ?? "-" } as Customer;
  return { catalogue, customers: [own, ...listOf(customers)] };
}
