import type { PageProps } from "@/data/access";
import { buildThingCategories, isPellmoraVendor } from "@/data/categories";
import { thingState } from "@/data/live";
import type { ThingsListResponse } from "@/data/records";
import { sortThingsByCategoryPriority } from "@/data/things";
import type { LiveThingsOptions } from "./options";

function withOwnCategories(reply: ThingsListResponse, { vendor_id }: PageProps): ThingsListResponse {
  const all = { ...reply, things_categories: buildThingCategories(isPellmoraVendor(vendor_id)) };
  sortThingsByCategoryPriority(all);
  return all;
}

/** For the pages that show things of any kind: they agree on the order and on the state of each. */
export const genericThings: LiveThingsOptions = {
  prepare: withOwnCategories,
  state: thingState,
  hasDependents: true,
  merge: { mode: "merge", fuel: "generators" },
};
