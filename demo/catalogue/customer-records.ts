import { CustomerSpecificIds } from "@/data/access";
import type { CustomerContact, CustomerInfo, CustomerRecord } from "@/data/records";
import { applicationNames } from "../access";
import { type DemoCustomer, customerOf, isNameTaken } from "../customers";
import { placeCustomer, territories } from "../territories";
import { peopleOf, usersOf } from "../users";
import { roleDetailsOf } from "../users/roles";
import type { DemoUser } from "../users/user";
import { ENTERPRISE } from "./applications";
import { assign, assignmentsOf, catalogueOf, resoldBy } from "./assignments";

function contactOf({ account, memberships, documents }: DemoUser, place: number): CustomerContact {
  const [first_name, ...rest] = account.name.split(" ");
  return {
    contact_id: account.id,
    first_name,
    last_name: rest.join(" "),
    email: account.email,
    mobile_no: account.mobile_no,
    is_user: 1,
    is_primary_user: Number(place === 0),
    application_subscribed: memberships.map(({ application_id }) => application_id),
    ...(documents as Pick<CustomerContact, "aadhar" | "driving_licence"> | undefined),
  };
}

export const addressesOf = ({ address_corp, address_site, around: { city } }: DemoCustomer) => ({
  address_corp: address_corp ?? { city },
  address_site: address_site ?? { city },
});

/** Its own, else that of its first user. */
export const mobileOf = ({ id, mobile_no }: DemoCustomer) =>
  mobile_no ?? [usersOf(id)[0]?.mobile_no].flat()[0] ?? undefined;

const firstSupplier = {
  id: CustomerSpecificIds.fuelDeliveryPartner,
  email: "depot@tankora.example",
  mobile_no: "+919000099000",
};

export function infoOf(customer: DemoCustomer): CustomerInfo {
  const partner = customer.is_vendor ? customer : customerOf(customer.vendor_id)!;
  return {
    status: "success",
    customer_name: customer.name,
    account_type: customer.account_type,
    customer_type: customer.customer_type,
    application_details: assignmentsOf(customer).map(({ feature_list, applications, ...entry }) => ({
      ...entry,
      application_name: applicationNames[entry.application_id],
      features_list: feature_list,
      plan_customizable: entry.plan_id === ENTERPRISE,
      plan_details: customer.plan,
      role_details: roleDetailsOf(customer.id, entry.application_id),
      applications: Array.isArray(applications) ? undefined : applications,
    })),
    allowed_thing_categories: resoldBy(partner)[16]?.thing_category_ids ?? "*",
    contact_details: peopleOf(customer.id).map(contactOf),
    ...addressesOf(customer),
    client_logo: customer.client_logo ?? "",
    client_preferences:
      customer.client_preferences ?? (customer.account_type === "sandbox" ? { max_device_count: 8 } : {}),
    client_time_zone: customer.timezone,
    client_time_format: customer.time_format ?? "24_hr",
    client_currency: customer.currency ?? "inr",
    fuel_delivery: customer.fuel_delivery ?? (customer.has_fuel_delivery ? [firstSupplier] : []),
    hide_end_customers: customer.hide_end_customers ?? false,
    rating: customer.rating,
    zoho_id: customer.zoho_id,
  };
}

/** What is wrong with a record that this seller sends for a new customer of a partner, or for a stored one. */
export function objectionTo(
  record: CustomerRecord,
  seller: DemoCustomer,
  vendor_id: number,
  stored?: DemoCustomer,
) {
  const { customer_name = "", customer_type = [], application_details = [], territory_id } = record;
  const had = stored ? assignmentsOf(stored) : [];
  const offered = catalogueOf(seller).applications;
  const isAllowed = ({ application_id, plan_id }: (typeof had)[number]) => {
    const plans = offered.find(({ id }) => id === application_id)?.plans;
    const isKept = had.some((entry) => entry.application_id === application_id && entry.plan_id === plan_id);
    return isKept || (plans && (!plan_id || plans.some((plan) => plan.plan_id === plan_id)));
  };
  // One that was stored without a type can stay so.
  const lacksType = customer_type.length === 0 && stored?.customer_type.length !== 0;
  if (!customer_name.trim() || lacksType) return "A customer needs a name and a type.";
  if (isNameTaken(customer_name, stored)) return `There is a customer named ${customer_name.trim()} already.`;
  if (application_details.length === 0) return "A customer needs an application.";
  if (!application_details.every(isAllowed)) return "This application or plan is not yours to sell.";
  if (
    territory_id &&
    !territories.some(({ id, client_id }) => id === territory_id && client_id === vendor_id)
  ) {
    return "There is no such territory.";
  }
  return undefined;
}

/** Replaces what is stored, so that a save that loses something shows. */
export function saveCustomer(
  customer: DemoCustomer,
  record: CustomerRecord,
  isNew: boolean,
  isOwner: boolean,
) {
  const { max_device_count } = record;
  assign(customer, record.application_details!, isNew ? [] : assignmentsOf(customer));
  placeCustomer(customer.id, record.territory_id ?? 0);
  Object.assign(customer, {
    name: record.customer_name!.trim(),
    customer_type: record.customer_type!,
    is_vendor: customer.application_id === 17,
    address_corp: record.address_corp ?? {},
    address_site: record.address_site ?? {},
    client_logo: record.client_logo,
    rating: record.rating,
    mobile_no: record.mobile_no,
    timezone: record.client_time_zone || customer.timezone,
    time_format: record.client_time_format === "12_hr" ? "12_hr" : "24_hr",
    currency: record.client_currency,
    fuel_delivery: record.fuel_delivery ?? [],
    has_fuel_delivery: Boolean(record.fuel_delivery?.length),
    hide_end_customers: Boolean(record.hide_end_customers),
    client_preferences: { ...record.client_preferences, ...(max_device_count && { max_device_count }) },
  } satisfies Partial<DemoCustomer>);
  if (!isOwner) return;
  customer.account_type = (record.account_type ?? "production") as DemoCustomer["account_type"];
  customer.zoho_id = record.zoho_id || undefined;
  customer.sales_owner_users = record.sales_owner_users;
  customer.customer_success_users = record.customer_success_users;
}
