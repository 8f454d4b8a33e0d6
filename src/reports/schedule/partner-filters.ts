import { compact, uniq } from "es-toolkit";
import { CustomerSpecificIds } from "@/data/access";
import { backToStored } from "@/data/back-to-stored";
import type { Customer, Thing, ThingCategory } from "@/data/records";
import { asOption, namedApart } from "@/kit/controls/options";
import type { Draft } from "./draft";

/** All that a partner's report can cover. */
export interface PartnerStock {
  things: Thing[];
  categories: ThingCategory[];
  customers: Customer[];
}

const filters = ["thing_category", "partner_id", "customer_id"] as const;

/** Each filter of a partner's report empties those after it, and the things: they may be another customer's. */
export function withFilter(
  draft: Draft,
  name: (typeof filters)[number],
  id: number | undefined,
  stored?: Draft,
): Draft {
  const place = filters.indexOf(name) + 1;
  const emptied = Object.fromEntries(filters.slice(place).map((after) => [after, undefined]));
  const next = { ...draft, ...emptied, [name]: id, things: [] };
  return stored
    ? backToStored(next, stored, filters.slice(0, place), [...filters.slice(place), "things"])
    : next;
}

/** Each filter narrows those after it. */
export function partnerFilterOptions(
  { things, categories, customers }: PartnerStock,
  { thing_category, partner_id, customer_id }: Pick<Draft, (typeof filters)[number]>,
) {
  const ofCategory = things.filter(({ category }) => !thing_category || category === thing_category);
  const owners = new Set(
    ofCategory.flatMap((thing) => [thing.customer_id, thing.vendor_id, thing.current_assigned_customer]),
  );
  const clients = customers.filter(
    ({ id }) => id !== CustomerSpecificIds.platformOwnerClient && (!thing_category || owners.has(id)),
  );
  const isOfPartner = ({ vendor_id }: Thing | Customer) => !partner_id || vendor_id === partner_id;
  const present = uniq(things.map(({ category }) => category));
  return {
    categories: present
      .flatMap((category) => categories.find(({ id }) => id === category) ?? [])
      .map(asOption),
    partners: namedApart(clients.filter(({ is_vendor }) => is_vendor)),
    customers: namedApart(clients.filter((client) => !client.is_vendor && isOfPartner(client))),
    // Many customers have a "DG 1".
    things: namedApart(
      ofCategory.filter((thing) => isOfPartner(thing) && (!customer_id || thing.customer_id === customer_id)),
    ),
  };
}

/** What the filters leave of it, in words. */
export function chosenText({ things, categories, customers }: PartnerStock, draft: Draft): string {
  const { thing_category, partner_id, customer_id, things: ids } = draft;
  const nameIn = (list: { id: number; name?: string }[], wanted?: number) =>
    list.find(({ id }) => id === wanted)?.name;
  const names = [
    nameIn(categories, thing_category),
    nameIn(customers, partner_id),
    nameIn(customers, customer_id),
    ...ids.map((id) => nameIn(things, id)),
  ];
  return compact(names).join(", ") || "All Things";
}
