import type { PageProps } from "@/data/access";
import { getPagePath, hubCustomerOf, readQueryId } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import { filterTextOf } from "@/kit/filters/address";
import { isPartnerList } from "../live-things/load";

/** The picked thing, so that a way back leads to it, or the one that a notification is about. */
export const namedThingOf = (search: string): number | undefined => readQueryId(search, "thing_id");

export const withoutThing = (search: string) =>
  search.replace(/([?&])thing_id=[^?&]*(&?)/, (_all, before: string, after: string) => (after ? before : ""));

export function withThing(search: string, thing_id: number) {
  const others = withoutThing(search);
  return `${others}${others ? "&" : "?"}thing_id=${thing_id}`;
}

/** The customer under whom a thing is asked about and commanded: in the hub, its owner. */
export const ownerOf = (page: PageProps, thing: Thing): number =>
  (page.dg_in_iot_mode && thing.customer_id) || page.client_id;

/** For links from the map of all customers: other views show one, and would take the first. */
export function pageOfCustomer(page: PageProps, thing: Thing): PageProps {
  if (!isPartnerList(page)) return page;
  const search = page.location.search.replace(/([?&]client_id=)[^?&]*/, `$1${hubCustomerOf(thing)}`);
  return { ...page, location: { ...page.location, search } };
}

/** Another view of a thing. The generic ones are told the way back to the map and its filter. */
export function thingViewPath(page: PageProps, view: string, thing: Thing, isGeneric = false): string {
  const filter = filterTextOf(page.location.search);
  const query = isGeneric ? `?from=map${filter && `?filter=${filter}`}&` : "?";
  return getPagePath(pageOfCustomer(page, thing), `${view}${query}thing_id=${thing.id}`, isGeneric);
}
