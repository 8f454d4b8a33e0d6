import { uniq } from "es-toolkit";
import { CustomerSpecificIds, CustomerType } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { Customer, Device } from "@/data/records";
import type { Clientele } from "./load";

const isOfType = (customer: Customer, type: number) =>
  listOf(customer.customer_type).map(Number).includes(type);

/** A rental partner is the vendor of its own devices. */
const isOwnVendor = (customer: Customer) =>
  isOfType(customer, CustomerType.rentalPartner) || !customer.vendor_id;

function applicationIdsOf(customer: Customer): number[] {
  const own = listOf(customer.applications);
  const resold = listOf(customer.access_applications);
  if (isOfType(customer, CustomerType.endCustomer)) return [...own, ...resold];
  return isOfType(customer, CustomerType.rentalPartner) ? resold : own;
}

/** The applications that a customer may get devices for, and who may be their vendor. */
export function choicesFor(customer: Customer | undefined, { customers, applications }: Clientele) {
  if (!customer) return { applications: [], vendors: [] };
  const vendorIds = isOwnVendor(customer)
    ? []
    : [CustomerSpecificIds.platformOwnerClient, Number(customer.vendor_id)];
  return {
    applications: uniq(applicationIdsOf(customer).map(Number)).flatMap(
      (wanted) => applications.find(({ id }) => Number(id) === wanted) ?? [],
    ),
    vendors: customers.filter(({ id, is_vendor }) => is_vendor && vendorIds.includes(Number(id))),
  };
}

export const alwaysConverts = (client_id: number) =>
  Number(client_id) === CustomerSpecificIds.plainDevicesClient;

export interface AssignmentChoice {
  application_id: number;
  vendor_id?: number;
  convert_to_things?: boolean;
}

export const assignmentOf = (
  devices: readonly Device[],
  customer: Customer,
  { application_id, vendor_id = customer.vendor_id, convert_to_things = false }: AssignmentChoice,
  client_id: number,
) => ({
  device_ids: devices.map(({ id, qr_code }) => ({ id, serial_no: qr_code })),
  customer_id: customer.id,
  application_id,
  device_vendor_id: isOwnVendor(customer) ? customer.id : vendor_id,
  convert_device_to_things: alwaysConverts(client_id) || convert_to_things,
});
