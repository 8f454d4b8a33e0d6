import type { DemoCustomer } from "./customers/customer";
import { endCustomer, type Given, vendor } from "./customers/defaults";
import { customers } from "./customers/seeds";
import { now } from "./world/clock";

export type { DemoCustomer, Oddity } from "./customers/customer";
export { leanPlan } from "./customers/defaults";
export { customerGroups, customers } from "./customers/seeds";

export const accountTypeOf = ({ account_type }: DemoCustomer) => account_type;

const byId = new Map(customers.map((customer) => [customer.id, customer]));

export const customerOf = (id: number | string) => byId.get(Number(id));

/** A partner's own id and those of all its customers; the platform owner has everybody. */
export function customersSeenBy(id: number): DemoCustomer[] {
  if (id === 1) return customers;
  return customers.filter((customer) => customer.id === id || customer.vendor_id === id);
}

export const isNameTaken = (name: string, except?: DemoCustomer) =>
  customers.some((other) => other !== except && other.name.toLowerCase() === name.trim().toLowerCase());

/** Beyond the ids of all customers that are there at the start. */
let lastAddedId = 6000;

export function addCustomer(given: Omit<Given, "id">): DemoCustomer {
  const customer = (given.is_vendor ? vendor : endCustomer)({
    date_added_at: now(),
    ...given,
    id: ++lastAddedId,
  });
  customers.push(customer);
  byId.set(customer.id, customer);
  return customer;
}

/** Hears of a customer that goes, and of the one that it is merged into. */
type Leaving = (customer: DemoCustomer, heir?: DemoCustomer) => void;
const leavings: Leaving[] = [];

/** For stores that keep something of a customer: they drop it, or hand it to the heir. */
export const onCustomerLeaving = (listener: Leaving) => void leavings.push(listener);

export function dropCustomer(customer: DemoCustomer, heir?: DemoCustomer) {
  for (const listener of leavings) listener(customer, heir);
  customers.splice(customers.indexOf(customer), 1);
  byId.delete(customer.id);
}
