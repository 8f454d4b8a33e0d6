import { CustomerSpecificIds, CustomerType, type UserPreferences } from "@/data/access";
import { withPlus } from "@/data/contacts";
import type {
  ClientPreferences,
  Customer,
  CustomerAddress,
  CustomerInfo,
  CustomerRecord,
  FuelSupplier,
} from "@/data/records";
import { settings } from "@/data/settings";
import { userZone } from "@/data/time";
import { type ApplicationDraft, assignmentsOf, storedApplicationsOf } from "./applications";
import { isEndCustomer } from "./customer-types";
import type { Offer } from "./offer";
import { isDirect, type Viewer } from "./parties";

export interface CustomerDetails {
  customer_name: string;
  customer_type: number[];
  address_corp?: CustomerAddress;
  address_site?: CustomerAddress;
  /** The site's address follows the corporate one. */
  address_similar: boolean;
  client_time_zone?: string;
  client_currency?: string;
  client_time_format?: string;
  territory_id?: number;
  zoho_id?: string | number;
  rating?: number;
  /** The customer's own, not its administrator's. */
  mobile_no?: string;
  account_type?: string;
  max_device_count: number | null;
  sales_owner_users?: number[];
  customer_success_users?: number[];
  hide_end_customers?: boolean | number;
  update_end_customers: boolean;
  has_fuel_delivery: boolean;
  client_preferences: ClientPreferences;
  /** Chosen, and not stored before the save. */
  logo?: File;
  cto_file?: File;
}

/** A customer while it is added or edited. */
export interface CustomerDraft {
  details: CustomerDetails;
  applications: ApplicationDraft[];
}

/** Addresses of the files that went up with this save. */
export interface StoredFiles {
  client_logo?: string;
  cto_file_url?: string;
}

const SANDBOX_DEVICES = 5;
const noAddress: CustomerAddress = { country: "", state: "", city: "", address: "", pin_code: "" };

export const newDetails = (viewer: Viewer, preferences: UserPreferences): CustomerDetails => ({
  customer_name: "",
  customer_type: viewer.side === "owner" ? [] : [CustomerType.endCustomer],
  address_corp: noAddress,
  address_site: noAddress,
  address_similar: false,
  client_time_zone: preferences.timezone || userZone(),
  client_currency: preferences.currency || "inr",
  client_time_format: preferences.time_format || "24_hr",
  account_type: viewer.side === "owner" ? "production" : undefined,
  max_device_count: SANDBOX_DEVICES,
  update_end_customers: false,
  has_fuel_delivery: false,
  client_preferences: {},
});

/** Some of a customer stands only in the list, the rest only in its details. */
export const draftOf = (customer: Customer, info: CustomerInfo): CustomerDraft => ({
  details: {
    customer_name: info.customer_name ?? customer.name,
    customer_type: (info.customer_type ?? customer.customer_type ?? []).map(Number),
    address_corp: info.address_corp,
    address_site: info.address_site,
    address_similar: false,
    client_time_zone: info.client_time_zone,
    client_currency: info.client_currency,
    client_time_format: info.client_time_format,
    territory_id: customer.territory_id,
    zoho_id: info.zoho_id,
    rating: info.rating,
    mobile_no: customer.mobile_no,
    account_type: info.account_type ?? customer.account_type ?? "production",
    max_device_count: storedLimitOf(info),
    sales_owner_users: customer.sales_owner_users,
    customer_success_users: customer.customer_success_users,
    hide_end_customers: info.hide_end_customers ?? false,
    update_end_customers: false,
    has_fuel_delivery: Boolean(info.fuel_delivery?.length),
    client_preferences: info.client_preferences ?? {},
  },
  applications: storedApplicationsOf(info),
});

/** Who looks after a customer is kept for the owner's own real accounts. */
export const hasOwners = ({ account_type }: CustomerDetails, { viewer, partner }: Offer) =>
  viewer.side === "owner" && isDirect(partner) && account_type === "production";

const fuelPartner = (): FuelSupplier[] => [
  { id: CustomerSpecificIds.fuelDeliveryPartner, email: settings.FUEL_PARTNER_EMAIL, mobile_no: "" },
];

/** What adding and editing send alike. */
const commonOf = ({ details, applications }: CustomerDraft, offer: Offer): CustomerRecord => ({
  customer_name: details.customer_name.trim(),
  customer_type: details.customer_type,
  category: "",
  application_details: assignmentsOf(applications, offer),
  address_corp: details.address_corp,
  address_site: details.address_similar ? details.address_corp : details.address_site,
  client_time_zone: details.client_time_zone,
  client_currency: details.client_currency,
  client_time_format: details.client_time_format,
  account_type: details.account_type,
  ...(offer.viewer.side === "owner" && { zoho_id: details.zoho_id ?? "" }),
  ...(details.account_type === "sandbox" && {
    max_device_count: details.max_device_count ?? SANDBOX_DEVICES,
  }),
  ...(!isEndCustomer(details.customer_type) && { hide_end_customers: details.hide_end_customers }),
});

export function newRecordOf(draft: CustomerDraft, offer: Offer, files: StoredFiles = {}): CustomerRecord {
  const { details } = draft;
  const { sales_owner_users, customer_success_users } = details;
  return {
    ...(offer.viewer.side === "owner" && { vendor_id: offer.partner.id }),
    ...commonOf(draft, offer),
    client_logo: files.client_logo,
    territory_id: details.territory_id ?? 0,
    ...(details.has_fuel_delivery && { fuel_delivery: fuelPartner() }),
    ...(offer.viewer.isTestDrive && { mobile_no: withPlus(details.mobile_no) }),
    ...(hasOwners(details, offer) && { sales_owner_users, customer_success_users }),
  };
}

function suppliersOf({ has_fuel_delivery }: CustomerDetails, stored: FuelSupplier[] = []) {
  if (stored.length > 0) return has_fuel_delivery ? stored : [];
  return has_fuel_delivery ? fuelPartner() : undefined;
}

const storedLimitOf = ({ client_preferences }: CustomerInfo) =>
  Number(client_preferences?.max_device_count ?? SANDBOX_DEVICES);

const changedLimit = ({ max_device_count }: CustomerDetails, stored: CustomerInfo) =>
  max_device_count !== null && max_device_count !== storedLimitOf(stored) && { max_device_count };

/** A save replaces the customer, so this holds all of it. */
export function recordOf(
  draft: CustomerDraft,
  offer: Offer,
  stored: CustomerInfo,
  { client_logo, cto_file_url }: StoredFiles = {},
): CustomerRecord {
  const { details } = draft;
  return {
    ...commonOf(draft, offer),
    client_logo: client_logo ?? stored.client_logo,
    rating: details.rating,
    territory_id: details.territory_id ?? null,
    fuel_delivery: suppliersOf(details, stored.fuel_delivery),
    mobile_no: offer.viewer.isTestDrive ? withPlus(details.mobile_no) : details.mobile_no,
    client_preferences: {
      ...details.client_preferences,
      ...(cto_file_url && { cto_file_url }),
      // A changed limit is sent in both of its places.
      ...(details.account_type === "sandbox" && changedLimit(details, stored)),
    },
    sales_owner_users: details.sales_owner_users,
    customer_success_users: details.customer_success_users,
    ...(!isEndCustomer(details.customer_type) && { update_end_customers: details.update_end_customers }),
  };
}
