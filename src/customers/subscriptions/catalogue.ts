import { sortBy } from "es-toolkit";
import { CustomerSpecificIds, type PageProps, viewerOf } from "@/data/access";
import {
  getClientCustomersList,
  getCustomerInfo,
  getPlatformDashboardData,
} from "@/data/endpoints/customers";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { Customer, Named } from "@/data/records";
import { type Failure, failureIn, type Outcome, replyOf, settled } from "@/data/requests/outcome";
import type { Billed } from "./draft";

/** What the ids of a subscription stand for. */
export interface Catalogue {
  /** All that can be billed: not the platform owner. */
  customer_list: Customer[];
  customer_names: ReadonlyMap<number, string>;
  thing_types: Named[];
  device_types: Named[];
  /** A list that could not be loaded is empty; the page works without its names. */
  failure?: Failure;
}

type Page = Pick<PageProps, "client_id" | "application_id" | "client_name" | "vendor_id">;

const ownOf = ({ client_id, application_id, client_name = "", vendor_id }: Page): Customer => ({
  id: Number(client_id),
  name: client_name,
  applications: [application_id],
  vendor_id,
});

async function getCustomerData(page: Page): Promise<Customer[]> {
  if (viewerOf(page).side === "customer") return [ownOf(page)];
  return listOf(
    (await replyOf(getClientCustomersList(page.client_id, { account_type: "production" }))).customers,
  );
}

/** All but the platform owner can be billed. A partner pays for its customers, and is not in its own list. */
const customersOf = (page: Page, customers: Customer[]) => ({
  customer_list: customers.filter(({ id }) => id !== CustomerSpecificIds.platformOwnerClient),
  customer_names: new Map([ownOf(page), ...customers].map(({ id, name }) => [id, name])),
});

export const loadCustomers = async (page: Page) => customersOf(page, await getCustomerData(page));

async function getThingCategoryData({ application_id }: Page): Promise<Named[]> {
  const { things_categories, applications } = await replyOf(getApplicationThingCategories(application_id));
  const allowed = new Set(listOf(applications).flatMap(({ categories }) => listOf(categories)));
  const types = listOf(things_categories).filter(({ id }) => allowed.has(id));
  return sortBy(types, [({ name }) => name.toUpperCase()]);
}

const orNone = <Entry>(outcome: Outcome<Entry[]>) => (outcome.kind === "done" ? outcome.reply : []);

export async function loadCatalogue(page: Page): Promise<Catalogue> {
  const outcomes = await Promise.all([
    settled(getCustomerData(page)),
    settled(getThingCategoryData(page)),
    settled(replyOf(getPlatformDashboardData(page.client_id)).then((all) => listOf(all.device_type_array))),
  ]);
  return {
    ...customersOf(page, orNone(outcomes[0])),
    thing_types: orNone(outcomes[1]),
    device_types: orNone(outcomes[2]),
    failure: failureIn(...outcomes),
  };
}

/** Without a basis a price counts things. */
export const typesOf = (catalogue: Catalogue, basis: unknown): Named[] =>
  !basis || basis === "thing" ? catalogue.thing_types : catalogue.device_types;

export const typeNameOf = (catalogue: Catalogue, { basis, thing_type }: Billed): string =>
  typesOf(catalogue, basis).find(({ id }) => id === Number(thing_type))?.name ?? "";

export const customerNameOf = ({ customer_names }: Catalogue, id: number | undefined): string =>
  customer_names.get(Number(id)) ?? "";

/** The same in a form, where its place is never empty. */
export const partyOf = (catalogue: Catalogue, id: number | undefined): string =>
  customerNameOf(catalogue, id) || (id ? `#${id}` : "-");

export const vendorsOf = (customers: readonly Customer[]) =>
  customers.filter(({ is_vendor }) => is_vendor === 1);

export const currencyOf = async (customer_id: number) =>
  (await replyOf(getCustomerInfo(customer_id))).client_currency ?? undefined;
