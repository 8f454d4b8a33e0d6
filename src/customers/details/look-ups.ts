import { CustomerSpecificIds } from "@/data/access";
import { getCustomerInfo, getZohoCustomersList } from "@/data/endpoints/customers";
import { getTerritoriesList } from "@/data/endpoints/users";
import { listOf } from "@/data/lenient";
import type { Customer, CustomerInfo } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { fallbackTerritories } from "@/data/territories";
import { loadStaff } from "../list/load";
import type { Viewer } from "../viewer";
import type { LookedUp } from "./overview";

const WAITING = "…";

export const notLookedUp: LookedUp = {
  zohoName: WAITING,
  salesOwners: WAITING,
  successUsers: WAITING,
  territoryName: WAITING,
};

const FAILED = "Could not be loaded";

/** Each value fails alone, and says so in its place. */
const worded = (name: Promise<string | undefined>) =>
  name.then(
    (text) => text || "NA",
    () => FAILED,
  );

interface Subject {
  customer: Customer;
  info: CustomerInfo;
  viewer: Viewer;
  showsTerritory: boolean;
  client_name?: string;
}

async function getZohoCusName({ info, viewer }: Subject) {
  if (viewer.side !== "owner" || !info.zoho_id) return undefined;
  const { zoho_customers } = await replyOf(getZohoCustomersList());
  return listOf(zoho_customers).find(({ id }) => String(id) === String(info.zoho_id))?.name;
}

async function getTerritoryName({ customer, viewer, showsTerritory, client_name = "" }: Subject) {
  if (!showsTerritory || !customer.territory_id) return undefined;
  const { data } = await replyOf(getTerritoriesList(customer.vendor_id ?? viewer.client_id));
  const territories = data?.length ? data : fallbackTerritories(client_name);
  return territories.find(({ id }) => Number(id) === Number(customer.territory_id))?.name;
}

async function getPartnersDeviceCount({ customer: { vendor_id }, info, viewer }: Subject) {
  const hasPartner = vendor_id && Number(vendor_id) !== CustomerSpecificIds.platformOwnerClient;
  if (viewer.side !== "owner" || info.account_type !== "sandbox" || !hasPartner) return undefined;
  const partner = await replyOf(getCustomerInfo(vendor_id));
  return partner.account_type === "sandbox" ? partner.client_preferences?.max_device_count : undefined;
}

/** Asks only for what the customer has a value of. */
export async function lookUp(subject: Subject): Promise<LookedUp> {
  const { customer, viewer } = subject;
  const salesOwnerIds = listOf(customer.sales_owner_users);
  const successIds = listOf(customer.customer_success_users);
  const staff =
    viewer.side === "owner" && salesOwnerIds.length + successIds.length > 0 ? loadStaff(viewer) : undefined;
  const getUsersList = async (ids: number[]) => {
    const users = ids.length > 0 ? await staff : undefined;
    return ids.flatMap((id) => users?.find(({ value }) => value === Number(id))?.title ?? []).join(", ");
  };
  const [zohoName, salesOwners, successUsers, territoryName, partnersDeviceCount] = await Promise.all([
    worded(getZohoCusName(subject)),
    worded(getUsersList(salesOwnerIds)),
    worded(getUsersList(successIds)),
    worded(getTerritoryName(subject)),
    getPartnersDeviceCount(subject).catch(() => FAILED),
  ]);
  return { zohoName, salesOwners, successUsers, territoryName, partnersDeviceCount };
}
