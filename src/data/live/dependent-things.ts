import { maxBy } from "es-toolkit";
import { listOf } from "../lenient";
import { ThingCategoryId, type Thing } from "../records";
import { findByThing } from "./lookup";
import type { LatestRow } from "./run-state";

/** Displays of this customer send nothing of their own, either. */
const CUSTOMER_WITH_SILENT_DISPLAYS = 1231;

const isDependent = ({ category }: Thing, client_id: number) =>
  category === ThingCategoryId.ipCamera ||
  (category === ThingCategoryId.displayBoard && client_id === CUSTOMER_WITH_SILENT_DISPLAYS);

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
