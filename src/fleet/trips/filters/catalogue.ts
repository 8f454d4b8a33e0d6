import { uniq } from "es-toolkit";
import { type PageProps, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { Customer, Thing } from "@/data/records";
import { failureIn, outcomeOf, replyIn, replyOf, type Failure } from "@/data/requests/outcome";
import type { FilterOption } from "@/kit/filters/items";
import { hasTrips, type PageType } from "../kinds";

/** What there is to choose from. */
export interface Catalogue {
  /** Those that make trips. */
  things: Thing[];
  categories: FilterOption[];
  customers: Pick<Customer, "id" | "name" | "is_vendor" | "vendor_id">[];
  /** The things can be shown all the same. */
  customersFailure?: Failure;
}

function fetchThingsList({ client_id, application_id }: PageProps, pageType: PageType) {
  if (viewerOf({ application_id }).side === "customer")
    return getClientThingsList({ client_id, application_id });
  // Days are computed with each thing's tank and parameters, which the short list leaves out.
  const detail = pageType === "daily" ? "parameters" : "lite";
  const query = { [detail]: true, without_device: false, status: "active" };
  return getVendorThingsList({ vendor_id: client_id, application_id }, query);
}

export async function loadCatalogue(page: PageProps, pageType: PageType): Promise<Catalogue> {
  const [list, customers] = await Promise.all([
    replyOf(fetchThingsList(page, pageType)),
    viewerOf(page).side !== "customer" ? outcomeOf(getClientCustomersList(page.client_id)) : undefined,
  ]);
  const things = listOf(list.things).filter(({ category }) => hasTrips(category));
  return {
    things,
    categories: uniq(things.map(({ category }) => category)).map((value) => ({
      value,
      title: list.things_categories?.find(({ id }) => id === value)?.name ?? `Type ${value}`,
    })),
    customers: listOf(replyIn(customers)?.customers),
    customersFailure: failureIn(customers),
  };
}
