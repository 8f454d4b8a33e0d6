import { maxBy } from "es-toolkit";
import { CustomerSpecificIds } from "../access/codes";
import { listOf } from "../lenient";
import { ThingCategoryId, type Thing } from "../records";
import { findByThing } from "./lookup";
import type { LatestRow } from "./run-state";

const isDependent = ({ category }: Thing, client_id: number) =>
  category === ThingCategoryId.ipCamera ||
  (category === ThingCategoryId.displayBoard && client_id === CustomerSpecificIds.silentDisplaysClient);

/**
 * Cameras say nothing of themselves: one is there as long as anything of its customer speaks. Gives
 * their rows the time of the newest one, and returns them to be rated with those that have news.
 */
export function copyStatusToDependentThings(
  { things }: { things?: Thing[] },
  rows: readonly LatestRow[],
  client_id: number | string,
): LatestRow[] {
  const dependent = listOf(things)
    .filter((thing) => isDependent(thing, Number(client_id)))
    .flatMap(({ id }) => findByThing(rows, id) ?? []);
  if (dependent.length === 0) return [];
  const newest = maxBy(rows, ({ time }) => time)?.time ?? 0;
  for (const row of dependent) row.time = newest;
  return dependent;
}
