import { CustomerSpecificIds } from "../access/codes";
import { listOf, numberOf } from "../lenient";
import { ThingCategoryId, type Thing, type ThingsListResponse } from "../records";
import { findByThing } from "./lookup";
import type { LatestRow } from "./run-state";

const isDependent = ({ category }: Thing, client_id: number) =>
  category === ThingCategoryId.ipCamera ||
  (category === ThingCategoryId.displayBoard && client_id === CustomerSpecificIds.silentDisplaysClient);

/**
 * Cameras say nothing of themselves: one is there as long as anything of its customer speaks. Gives
 * their rows the time of the newest one, and returns them to be rated with those that have news.
 * In the hub they are listed alone: there the things that the list leaves out count, too.
 * Where the list is that of several customers, `customerOf` tells them apart.
 */
export function copyStatusToDependentThings(
  { things, unlisted }: Pick<ThingsListResponse, "things" | "unlisted">,
  rows: readonly LatestRow[],
  client_id: number | string,
  customerOf: (thing: Thing) => unknown = () => client_id,
): LatestRow[] {
  const dependent = listOf(things).filter((thing) => isDependent(thing, Number(client_id)));
  if (dependent.length === 0) return [];
  const newest = new Map<unknown, number>();
  const note = (thing: Thing, time: unknown) => {
    const customer = customerOf(thing);
    newest.set(customer, Math.max(newest.get(customer) ?? 0, numberOf(time) || 0));
  };
  for (const thing of listOf(things)) note(thing, findByThing(rows, thing.id)?.time);
  for (const thing of listOf(unlisted)) note(thing, thing.last_data_received_time);
  return dependent.flatMap((thing) => {
    const row = findByThing(rows, thing.id);
    if (row) row.time = newest.get(customerOf(thing))!;
    return row ?? [];
  });
}
