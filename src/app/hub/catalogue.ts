import { uniqBy } from "es-toolkit";
import { ApplicationCode, CustomerType } from "@/data/access";
import { isInHub } from "@/data/categories/kinds";
import { listOf } from "@/data/lenient";
import { hubCustomerOf } from "@/data/page-paths";
import type { Customer, ThingsListResponse } from "@/data/records";
import { asFilterOption } from "@/kit/filters/items";

export interface CategoryOption {
  value: number;
  title: string;
}

export interface CustomerOption {
  value: number;
  title: string;
  applications: number[];
}

/** What a partner can choose from. */
export interface Catalogue {
  things_categories: CategoryOption[];
  /** Those whose things the partner's pages can show. */
  customers: CustomerOption[];
  /** By category the customers that have things of it. */
  categoryMap: Map<number, Set<number>>;
  /** By thing the customer under whom it is shown. */
  customerByThing: Map<number, number | undefined>;
  /** Things for rent: each may be with another customer by now. */
  rentals: Set<number>;
}

const monitoring: number[] = [ApplicationCode.generatorMonitoring, ApplicationCode.environmentMonitoring];

/** The platform owner also looks at the fleets of partners that rent them out. */
const isCustomerValid = ({ applications, customer_type }: Customer, isOwner: boolean) =>
  listOf(applications).some((id) => monitoring.includes(id)) ||
  (isOwner && listOf(customer_type).includes(CustomerType.rentalPartner));

export function getFilteredData(
  { things, things_categories }: ThingsListResponse,
  customers: Customer[] | undefined,
  isOwner: boolean,
): Catalogue {
  const categoryMap: Catalogue["categoryMap"] = new Map();
  for (const thing of listOf(things)) {
    if (!Number(thing.is_iot_enabled)) continue;
    const customersOfCategory = categoryMap.get(thing.category) ?? new Set();
    categoryMap.set(thing.category, customersOfCategory);
    for (const id of [thing.customer_id || thing.vendor_id, thing.current_assigned_customer]) {
      if (id) customersOfCategory.add(id);
    }
  }
  return {
    categoryMap,
    customerByThing: new Map(listOf(things).map((thing) => [thing.id, hubCustomerOf(thing)])),
    rentals: new Set(listOf(things).flatMap(({ id, is_rental }) => (Number(is_rental) ? id : []))),
    things_categories: uniqBy(listOf(things_categories), ({ id }) => id)
      .filter(({ id }) => isInHub(id) && categoryMap.has(id))
      .map(asFilterOption),
    customers: listOf(customers)
      .filter((customer) => isCustomerValid(customer, isOwner))
      .map(({ id, name, applications }) => ({ value: id, title: name, applications: listOf(applications) })),
  };
}

/** The customers that can be chosen on a page: those with things of the chosen kind, in reports all. */
export function filterCustomers(
  { customers, categoryMap }: Catalogue,
  page_name: string,
  thing_type?: number | string,
): CustomerOption[] {
  if (page_name === "reports") return customers;
  const owners = categoryMap.get(Number(thing_type));
  return customers.filter(({ value }) => owners?.has(value));
}
