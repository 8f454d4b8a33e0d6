import { ApplicationCode, CustomerSpecificIds } from "@/data/access";
import {
  getAllApplications,
  getClientCustomersList,
  getCustomerInfo,
  getZohoCustomersList,
} from "@/data/endpoints/customers";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { getClientUsersList } from "@/data/endpoints/users";
import { type ApplicationCatalogue, fullNameOf } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { asOption, namedApart } from "@/kit/controls/options";
import { type Partner, partnerOf } from "./parties";

const OWNER = CustomerSpecificIds.platformOwnerClient;

/** What it may sell, and how its customers are alerted. */
export const loadPartner = async (id: number) =>
  partnerOf(
    id,
    id === OWNER ? undefined : await replyOf(getCustomerInfo(id), "Could not fetch partner details !"),
  );

/** What every form starts from. */
export interface Sources {
  catalogue: ApplicationCatalogue;
  partner: Partner;
}

export async function loadSources(partner_id: number): Promise<Sources> {
  const [{ applications = [], templates = [] }, partner] = await Promise.all([
    replyOf(getAllApplications()),
    loadPartner(partner_id),
  ]);
  return { catalogue: { applications, templates }, partner };
}

export async function loadPartnerOptions() {
  const { customers = [] } = await replyOf(
    getClientCustomersList(OWNER, { vendor_only: true, account_type: "all" }),
  );
  return namedApart(customers.filter(({ is_vendor, id }) => is_vendor && id !== OWNER));
}

export async function loadStaffOptions() {
  const { user_details = [] } = await replyOf(
    getClientUsersList({ client_id: OWNER, application_id: ApplicationCode.platformOwner }),
  );
  return namedApart(user_details.map((user) => ({ id: user.contact_id, name: fullNameOf(user) })));
}

export async function loadZohoOptions() {
  const { zoho_customers = [] } = await replyOf(getZohoCustomersList());
  return zoho_customers.map(asOption);
}

/** The kinds of things that a partner can be limited to. */
export async function loadAssetTypes() {
  const reply = await replyOf(getApplicationThingCategories(ApplicationCode.platformOwner));
  const served = reply.applications?.find(({ id }) => id === ApplicationCode.generatorMonitoring)?.categories;
  return (reply.things_categories ?? [])
    .filter(({ id }) => served?.includes(id))
    .map(({ id, name, is_available_for_rent }) => ({ id, name, is_available_for_rent }));
}
