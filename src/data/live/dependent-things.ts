import { RunStatus, ThingCategoryId, type LatestDataRecord, type Thing } from "../records";
import { findByThing } from "./lookup";
import type { LatestRow } from "./run-state";

/** Displays of this customer send nothing of their own, either. */
const CUSTOMER_WITH_SILENT_DISPLAYS = 1231;

const isDependent = ({ category }: Thing, client_id: number) =>
  category === ThingCategoryId.ipCamera ||
  (category === ThingCategoryId.displayBoard && client_id === CUSTOMER_WITH_SILENT_DISPLAYS);

/**
 * Cameras say nothing of themselves: their rows take state and time from the thing whose message
 * came last, and in a new list from the first one that is connected.
 */
export function copyStatusToDependentThings(
  { things = [] }: { things?: Thing[] },
  rows: readonly LatestRow[],
  message: Pick<LatestDataRecord, "thing_id"> | undefined,
  client_id: number | string,
): void {
  const source = message
    ? findByThing(rows, message.thing_id)
    : rows.find(({ on_off_moving_status }) => on_off_moving_status !== RunStatus.notConnected);
  for (const thing of things) {
    const row = isDependent(thing, Number(client_id)) ? findByThing(rows, thing.id) : undefined;
    if (!row) continue;
    row.on_off_moving_status = source?.on_off_moving_status;
    row.time = source?.time ?? 0;
  }
}
