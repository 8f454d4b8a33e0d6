import { type PageProps, type View, viewerOf, viewThingCategories } from "@/data/access";
import type { ShownCustomer } from "@/data/on-behalf";
import { readQuery, readQueryId } from "@/data/page-paths";
import { filterCustomers, type Catalogue, type CustomerOption } from "./catalogue";
import { getPages } from "./titles";
import { hasCustomerType4, hasOnlyCustomerType4 } from "./viewer";

export const functionalStatusOptions = [
  { value: "functional", title: "Functional" },
  { value: "maintenance", title: "Maintenance" },
  { value: "breakdown", title: "Breakdown" },
  { value: "disposed", title: "Disposed" },
];
export const rentalStatusOptions = [
  { value: "available", title: "Available" },
  { value: "unavailable", title: "Unavailable" },
  { value: "on_rent", title: "On Rent" },
];

/** What the hub shows. An address may hold anything: `validateFilters` says what is wrong with it. */
export interface HubChoice {
  page_name: string;
  thing_type?: number | string;
  /** "true" for rental things, "false" for sellable ones. */
  is_rental: string;
  functional_status?: string;
  rental_status?: string;
  /** Absent for all customers together. */
  client_id?: number | string;
}

export type HubFilter = Exclude<keyof HubChoice, "page_name">;

/** Who looks, and what there is to choose from. */
export interface HubSetting {
  props: PageProps;
  catalogue: Catalogue;
}

/** Only who rents things out tells them from the others; the platform's owner sees all alike. */
const hasRentalFilter = (props: PageProps) => hasCustomerType4(props) && viewerOf(props).side !== "owner";

export const customersOf = (choice: HubChoice, { catalogue }: HubSetting): CustomerOption[] =>
  filterCustomers(catalogue, choice.page_name, choice.thing_type);

/**
 * Whose rights, plan and set of pages hold. All customers together have none of their own: there
 * those of the first one do.
 */
export function customerAskedFor(choice: HubChoice, setting: HubSetting): ShownCustomer {
  const options = customersOf(choice, setting);
  const { client_id } = choice;
  const option = client_id === undefined ? options[0] : options.find(({ value }) => value === client_id);
  return { id: option?.value ?? setting.props.client_id, applications: option?.applications };
}

/** Can the customer be left open? Maps show the things of all customers; other pages need one. */
export const canShowAll = (page_name: string, props: PageProps) =>
  viewerOf(props).side !== "owner" && (hasOnlyCustomerType4(props) || page_name === "map-view");

/** The keys of the address in their order. */
export function keysOf(page_name: string, props: PageProps): HubFilter[] {
  const isReports = page_name === "reports";
  if (!hasRentalFilter(props)) return isReports ? ["client_id"] : ["thing_type", "client_id"];
  if (isReports) return ["is_rental", "client_id"];
  const keys: HubFilter[] = ["thing_type", "is_rental", "client_id"];
  return page_name === "map-view" ? [...keys, "functional_status", "rental_status"] : keys;
}

/** Addresses write "undefined" for what is left open. */
const given = (value?: string) => (value === "undefined" || value === "" ? undefined : value);

function idOf(text?: string): number | string | undefined {
  const number = Number.parseInt(text ?? "", 10);
  return Number.isNaN(number) ? text : number;
}

/** Keeps the customer when it can be chosen here; else all customers, or the first one. */
function withCustomer(choice: HubChoice, setting: HubSetting): HubChoice {
  const options = customersOf(choice, setting);
  if (options.some(({ value }) => value === choice.client_id)) return choice;
  const first = canShowAll(choice.page_name, setting.props) ? undefined : options[0]?.value;
  return { ...choice, client_id: first };
}

/** The first kind of things that the page shows. */
function firstCategory(page_name: string, { catalogue: { things_categories } }: HubSetting) {
  const shown = viewThingCategories()[page_name as View] ?? [];
  return (things_categories.find(({ value }) => shown.includes(value)) ?? things_categories[0])?.value;
}

/**
 * What an address means. What it leaves out stays as it was on the page before; only a partner's map
 * always begins with all customers.
 */
export function readChoice(
  page_name: string,
  search: string,
  setting: HubSetting,
  before?: HubChoice,
): HubChoice {
  const { props } = setting;
  const query = readQuery(search);
  const status = (key: "functional_status" | "rental_status") =>
    key in query ? given(query[key]) : before?.[key];
  const thing_type =
    idOf(given(query["thing_type"])) ?? before?.thing_type ?? firstCategory(page_name, setting);
  const choice: HubChoice = { page_name, thing_type, is_rental: "false" };
  if (hasRentalFilter(props)) {
    choice.is_rental = hasOnlyCustomerType4(props)
      ? "true"
      : (given(query["is_rental"]) ?? before?.is_rental ?? "false");
    choice.functional_status = status("functional_status");
    choice.rental_status = status("rental_status");
  }

  const client_id = idOf(given(query["client_id"]));
  if (client_id !== undefined && client_id !== Number(props.client_id)) return { ...choice, client_id };
  // Where one is needed, it is the thing's: the partner itself, where nobody rents the machine.
  const ofThing = canShowAll(page_name, props)
    ? undefined
    : setting.catalogue.customerByThing.get(readQueryId(search, "thing_id") ?? 0);
  if (ofThing === Number(props.client_id) && viewerOf(props).side !== "owner") return choice;
  const beginsAnew =
    page_name === "map-view" && before?.page_name !== page_name && viewerOf(props).side !== "owner";
  const keepsCustomer = !("client_id" in query) && !beginsAnew;
  return withCustomer({ ...choice, client_id: keepsCustomer ? before?.client_id : ofThing }, setting);
}

/** The choice after a change of one filter, with what the others make of it. */
export function changeChoice(
  choice: HubChoice,
  filter: HubFilter,
  value: string | number | null | undefined,
  setting: HubSetting,
): HubChoice {
  const changed = { ...choice, [filter]: value || undefined };
  if (changed.is_rental === "false") {
    changed.functional_status = undefined;
    changed.rental_status = undefined;
  }
  const next = withCustomer(changed, setting);
  // Whoever looks at one customer goes on with one, except on a map.
  const isLost = filter === "thing_type" && choice.client_id !== undefined && next.client_id === undefined;
  if (!isLost || choice.page_name === "map-view") return next;
  return { ...next, client_id: customersOf(next, setting)[0]?.value };
}

const isOneOf = (options: { value: string | number }[], chosen?: string | number) =>
  options.some(({ value }) => value === chosen);

/** Only an address can name a customer that isn't offered. */
export const isOffered = (choice: HubChoice, setting: HubSetting) =>
  choice.client_id === undefined || isOneOf(customersOf(choice, setting), choice.client_id);

/** Why the choice can't be shown, or an empty text. */
export function validateFilters(choice: HubChoice, setting: HubSetting): string {
  const { props, catalogue } = setting;
  const { page_name, thing_type, is_rental, functional_status, rental_status, client_id } = choice;
  const isReports = page_name === "reports";
  if (catalogue.customers.length === 0 && !hasCustomerType4(props)) return "Please add a customer first !";

  const page = getPages(page_name, props).find(({ key }) => key === page_name);
  if (!page) return "Invalid Page !";
  if (!isReports && !isOneOf(catalogue.things_categories, thing_type)) {
    return catalogue.things_categories.length > 0 ? "Thing type is invalid !" : "No things found !";
  }
  if (is_rental !== "true" && is_rental !== "false") return "Rental filter is invalid !";
  if (page_name === "map-view") {
    if (functional_status && !isOneOf(functionalStatusOptions, functional_status)) {
      return "Functional status is invalid !";
    }
    if (rental_status && !isOneOf(rentalStatusOptions, rental_status)) return "Rental status is invalid !";
  }
  if ((client_id === undefined && viewerOf(props).side === "owner") || !isOffered(choice, setting))
    return "Customer Id is invalid !";
  const isServed = isReports || viewThingCategories()[page_name as View]?.includes(Number(thing_type));
  return isServed ? "" : `${page.title} is not supported for selected thing type !`;
}
