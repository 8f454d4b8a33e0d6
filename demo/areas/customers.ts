import * as paths from "@/data/paths/customers";
import type { Customer } from "@/data/records";
import { applicationNames, applications, customerFor, saveReportConfigurations } from "../access";
import { accounts } from "../accounts";
import { accountTypeOf, customerOf, customersSeenBy, type DemoCustomer } from "../customers";
import { refused, serve } from "../serve";
import { territoryIdOf } from "../territories";
import { usersOf } from "../users";

const thingCountOf = (customer: DemoCustomer) =>
  Object.values(customer.owns).reduce<number>((sum, count) => sum + (count ?? 0), 0);

/** A partner uses the applications of its customers, too. */
const applicationsOf = ({ id, application_id }: DemoCustomer) => [
  ...new Set([application_id, ...customersSeenBy(id).map((customer) => customer.application_id)]),
];

function recordOf(customer: DemoCustomer): Customer {
  return {
    id: customer.id,
    name: customer.name,
    is_vendor: customer.is_vendor ? 1 : 0,
    status: "active",
    vendor_id: customer.vendor_id,
    vendor_name: customerOf(customer.vendor_id)?.name,
    applications: [customer.application_id],
    access_applications: applicationsOf(customer),
    customer_type: customer.customer_type,
    territory_id: territoryIdOf(customer.id),
    slug: String(customer.id),
    client_logo: "",
    address_corp: { city: customer.around.city },
    address_site: { city: customer.around.city },
    thing_count: thingCountOf(customer),
    device_count: thingCountOf(customer),
    user_count: usersOf(customer.id).length,
    active_order_count: 0,
    account_type: accountTypeOf(customer),
    client_time_zone: customer.timezone,
  };
}

/** "all" and the platform owner's own number stand for the whole platform. */
const rootOf = (id: string) => (id === "all" ? "1" : id);

serve(paths.clientCustomersList, ({ user, params }) => {
  const partner = customerFor(user, rootOf(params.client_id));
  if (!partner) return refused;
  const customers = customersSeenBy(partner.id).filter((customer) => customer.id !== partner.id);
  return { status: "success", customers: customers.map(recordOf), applications };
});

serve(paths.customersSummary, ({ user, params }) => {
  const partner = customerFor(user, rootOf(params.client_id));
  if (!partner) return refused;
  return { status: "success", summary: { active_customers: customersSeenBy(partner.id).length - 1 } };
});

/** Customers that use more than one application of the platform. */
const furtherApplications: Record<number, number[]> = { 3008: [1, 4] };

serve(paths.customerInfo, ({ user, params }) => {
  const customer = customerFor(user, params.customer_id);
  if (!customer) return refused;
  const application_ids = [customer.application_id, ...(furtherApplications[customer.id] ?? [])];
  return {
    status: "success",
    application_details: application_ids.map((application_id) => ({
      application_id,
      application_name: applicationNames[application_id],
      template_id: customer.template_id,
      features_list: customer.features,
      alert_delivery_media: customer.alert_media,
    })),
    contact_details: accounts
      .filter((account) => account.client_id === customer.id)
      .map((account) => ({
        contact_id: account.id,
        first_name: account.name.split(" ")[0],
        last_name: account.name.split(" ")[1],
        email: account.email,
        mobile_no: account.mobile_no,
        is_user: 1,
        application_subscribed: application_ids,
      })),
    client_preferences: {},
    client_time_zone: customer.timezone,
    client_time_format: "24_hr",
    customer_type: customer.customer_type,
    address_corp: { city: customer.around.city },
  };
});

serve(paths.updateReportsConfiguration, ({ user, params, body }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  saveReportConfigurations(customer.id, body.reports as Record<string, unknown>);
  return { status: "success" };
});
