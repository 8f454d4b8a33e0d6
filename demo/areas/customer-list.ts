import type { AccessKey } from "@/data/access";
import * as paths from "@/data/paths/customers";
import type { Customer } from "@/data/records";
import { applications, customerFor, may } from "../access";
import type { Account } from "../accounts";
import { applicationIdsOf } from "../catalogue/assignments";
import { addressesOf, mobileOf } from "../catalogue/customer-records";
import {
  customerGroups,
  customerOf,
  customers,
  customersSeenBy,
  dropCustomer,
  type DemoCustomer,
} from "../customers";
import { hasEnded, orders } from "../rental/orders";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { territoryIdOf } from "../territories";
import { usersOf } from "../users";
import { deviceCounts, idsIn, thingCountOf } from "./customer-counts";

/** A partner uses the applications of its customers, too. */
const accessibleApplicationsOf = (customer: DemoCustomer) => [
  ...new Set(
    [customer, ...(customer.is_vendor ? customersSeenBy(customer.id) : [])].flatMap(applicationIdsOf),
  ),
];

function recordOf(customer: DemoCustomer, devices: Map<number, number>): Customer {
  const users = usersOf(customer.id);
  return {
    id: customer.id,
    name: customer.name,
    is_vendor: customer.is_vendor ? 1 : 0,
    status: customer.status,
    vendor_id: customer.vendor_id,
    vendor_name: customerOf(customer.vendor_id)?.name,
    applications: applicationIdsOf(customer),
    access_applications: accessibleApplicationsOf(customer),
    customer_type: customer.customer_type,
    territory_id: territoryIdOf(customer.id),
    slug: String(customer.id),
    client_logo: customer.client_logo ?? "",
    ...addressesOf(customer),
    thing_count: thingCountOf(customer),
    device_count: devices.get(customer.id) ?? 0,
    user_count: users.length,
    mobile_no: mobileOf(customer),
    active_order_count: orders.filter((order) => order.customer_id === customer.id && !hasEnded(order))
      .length,
    account_type: customer.account_type,
    client_time_zone: customer.timezone,
    customer_group_id: customer.group_id ?? 0,
    date_added_at: customer.date_added_at,
    rating: customer.rating,
    zoho_id: customer.zoho_id,
    sales_owner_users: customer.sales_owner_users ?? [],
    customer_success_users: customer.customer_success_users ?? [],
  };
}

function isWanted(customer: DemoCustomer, query: URLSearchParams): boolean {
  const allows = (key: string, own: number[] = []) => {
    const wanted = idsIn(query, key);
    return wanted.length === 0 || own.some((id) => wanted.includes(id));
  };
  return (
    ["all", customer.account_type].includes(query.get("account_type") ?? "all") &&
    (customer.is_vendor || query.get("vendor_only") !== "true") &&
    allows("vendors", [customer.id, customer.vendor_id]) &&
    allows("clients", [customer.id]) &&
    allows("applications", accessibleApplicationsOf(customer)) &&
    allows("sales_owner_users", customer.sales_owner_users) &&
    allows("customer_success_users", customer.customer_success_users)
  );
}

/** "all" and the platform owner's own number stand for the whole platform. */
const rootOf = (id: string) => (id === "all" ? "1" : id);

const servedBy = (partner: DemoCustomer) => customersSeenBy(partner.id).filter((one) => one !== partner);

serve(paths.clientCustomersList, ({ user, params, query }) => {
  const partner = customerFor(user, rootOf(params.client_id));
  if (!partner) return refused;
  const listed = servedBy(partner).filter((customer) => isWanted(customer, query));
  const devices = deviceCounts();
  return {
    status: "success",
    customers: listed.map((customer) => recordOf(customer, devices)),
    applications,
    customer_groups: customerGroups.filter(({ id }) => listed.some(({ group_id }) => group_id === id)),
    vendors: listed.filter(({ is_vendor }) => is_vendor).map(({ id, name }) => ({ id, name })),
  };
});

serve(paths.customersSummary, ({ user, params }) => {
  const partner = customerFor(user, rootOf(params.client_id));
  if (!partner) return refused;
  const active_customers = servedBy(partner).filter(({ status }) => status === "active").length;
  return { status: "success", summary: { active_customers } };
});

const notAllowed = { status: 403, message: "You are not authorised to change this customer." } as const;
const EDIT: AccessKey = "IndustryManagement:Edit";

/** Nobody changes the standing of their own account. */
function changeableBy(user: Account, id: unknown) {
  const customer = customerFor(user, Number(id));
  return customer && customer.id !== user.client_id && may(user, EDIT) ? customer : undefined;
}

function setStatus(user: Account, id: string, status: DemoCustomer["status"]) {
  const customer = changeableBy(user, id);
  if (!customer) return notAllowed;
  customer.status = status;
  return { status: "success" };
}

serve(paths.deactivateCustomer, ({ user, params }) => setStatus(user, params.customer_id, "inactive"));
serve(paths.archiveCustomer, ({ user, params }) => setStatus(user, params.customer_id, "archived"));
serve(paths.reactivateCustomer, ({ user, params }) => setStatus(user, params.customer_id, "active"));

const hasCustomers = (customer: DemoCustomer) => servedBy(customer).length > 0;

serve(paths.removeCustomer, ({ user, params }) => {
  const customer = changeableBy(user, params.customer_id);
  if (!customer) return notAllowed;
  if (thingCountOf(customer) > 0) return failure("A customer can't be deleted while it has things.");
  if (hasCustomers(customer)) return failure("A partner can't be deleted while it has customers.");
  dropCustomer(customer);
  return { status: "success" };
});

serve(paths.mergeCustomers, ({ user, params, body }) => {
  const heir = changeableBy(user, body.primary_customer_id);
  const ids = new Set([body.customer_ids].flat());
  const merged = [...ids].flatMap((id) => changeableBy(user, id) ?? []);
  if (!heir || merged.length < ids.size || user.client_id !== 1) return notAllowed;
  if ([heir, ...merged].some(({ vendor_id }) => vendor_id !== Number(params.vendor_id)))
    return failure("Only customers of one partner can be merged.");
  const leaving = merged.filter((customer) => customer !== heir);
  if (leaving.length === 0) return failure("Choose at least two customers to merge.");
  if (leaving.some(hasCustomers)) return failure("A partner can't be merged while it has customers.");
  for (const customer of leaving) dropCustomer(customer, heir);
  return { status: "success" };
});

/** A group belongs to whoever serves all of its members. */
function groupFor(user: Account, id: string) {
  const group = customerGroups.find((one) => one.id === Number(id));
  const members = customers.filter(({ group_id }) => group_id === Number(id));
  const isOwn = members.every((member) => member.id !== user.client_id && customerFor(user, member.id));
  return group && isOwn ? { group, members } : undefined;
}

serve(paths.customerGroupDetails, ({ user, params }) => {
  const found = groupFor(user, params.group_id);
  return found ? { status: "success", ...found.group } : refused;
});

serve(paths.deleteCustomerGroup, ({ user, params }) => {
  const found = groupFor(user, params.group_id);
  if (!found || !may(user, EDIT)) return notAllowed;
  for (const member of found.members) delete member.group_id;
  customerGroups.splice(customerGroups.indexOf(found.group), 1);
  return { status: "success" };
});
