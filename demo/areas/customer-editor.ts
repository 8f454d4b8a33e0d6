import { omit } from "es-toolkit";
import * as paths from "@/data/paths/customers";
import type { CustomerRecord } from "@/data/records";
import { customerFor, may } from "../access";
import type { Account } from "../accounts";
import { catalogueOf } from "../catalogue/assignments";
import { infoOf, objectionTo, saveCustomer } from "../catalogue/customer-records";
import { addCustomer, customerOf, customersSeenBy, type DemoCustomer } from "../customers";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { addTerritory } from "../territories";

const notAllowed = { status: 403, message: "You are not authorised to add or change customers." } as const;

serve(paths.allApplications, ({ user }) => {
  const seller = customerOf(user.client_id);
  return seller?.is_vendor ? { status: "success", ...catalogueOf(seller) } : refused;
});

const zoho_customers = [
  "Northfield Power Rentals",
  "Harbour Hire",
  "Tidewater Ports",
  "Westmark Holdings",
].map((name, place) => ({ id: `46000000${place + 1}`, name: `${name} Ltd` }));

serve(paths.zohoCustomersList, ({ user }) =>
  user.client_id === 1 ? { status: "success", zoho_customers } : refused,
);

const mayEdit = (user: Account, customer: DemoCustomer) =>
  customer.id !== user.client_id && may(user, "IndustryManagement:Edit");

/** Every user's application asks for the own customer: the passwords at the pollution boards are for its editors only. */
serve(paths.customerInfo, ({ user, params }) => {
  const customer = customerFor(user, params.customer_id);
  if (!customer) return refused;
  const info = infoOf(customer);
  if (mayEdit(user, customer)) return info;
  return { ...info, client_preferences: omit(info.client_preferences!, ["cpcb_password", "spcb_password"]) };
});

function added(record: CustomerRecord, partner: DemoCustomer, isOwner: boolean) {
  const { account_type, around, timezone, is_white_label } = partner;
  const customer = addCustomer({
    name: record.customer_name!,
    vendor_id: partner.id,
    account_type,
    around,
    timezone,
    is_white_label,
  });
  saveCustomer(customer, record, true, isOwner);
  if (customer.is_vendor) addTerritory(customer.id, customer.name);
  return customer.id;
}

/** Of a list, all are added or none. */
serve(paths.createCustomer, ({ user, body }) => {
  const seller = customerOf(user.client_id)!;
  if (!seller.is_vendor || !may(user, "IndustryManagement:Add")) return notAllowed;
  const isOwner = seller.id === 1;
  const records = [body].flat() as CustomerRecord[];
  const partnerOf = ({ vendor_id }: CustomerRecord) => (isOwner ? customerOf(vendor_id ?? 1) : seller);
  const names = new Set(records.map(({ customer_name }) => customer_name?.trim().toLowerCase()));
  if (names.size < records.length) return failure("Two of these customers have the same name.");
  for (const record of records) {
    const partner = partnerOf(record);
    const objection = partner?.is_vendor
      ? objectionTo(record, seller, partner.id)
      : "There is no such partner.";
    if (objection) return failure(objection);
  }
  const ids = records.map((record) => added(record, partnerOf(record)!, isOwner));
  return { status: "success", new_customer_id: ids.at(-1) };
});

serve(paths.editCustomer, ({ user, params, body }) => {
  const customer = customerFor(user, params.customer_id);
  if (!customer || !mayEdit(user, customer)) return notAllowed;
  const record: CustomerRecord = body;
  const objection = objectionTo(record, customerOf(user.client_id)!, customer.vendor_id, customer);
  if (objection) return failure(objection);
  saveCustomer(customer, record, false, user.client_id === 1);
  // A partner's end customers are then looked after by the same people.
  for (const served of record.update_end_customers ? customersSeenBy(customer.id) : []) {
    served.sales_owner_users = customer.sales_owner_users;
    served.customer_success_users = customer.customer_success_users;
  }
  return { status: "success" };
});
