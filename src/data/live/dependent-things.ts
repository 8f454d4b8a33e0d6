import { maxBy } from "es-toolkit";
import { listOf } from "../lenient";
import { RunStatus, ThingCategoryId, type LatestDataRecord, type Thing } from "../records";
import { findByThing } from "./lookup";
import { buildRunStatusRows, type Connectivity, type LatestRow, type ListedThings } from "./run-state";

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
  { things }: { things?: Thing[] },
  rows: readonly LatestRow[],
  message: Pick<LatestDataRecord, "thing_id"> | undefined,
  client_id: number | string,
): void {
  const source = message
    ? findByThing(rows, message.thing_id)
    : rows.find(({ on_off_moving_status }) => on_off_moving_status !== RunStatus.notConnected);
  for (const thing of listOf(things)) {
    const row = isDependent(thing, Number(client_id)) ? findByThing(rows, thing.id) : undefined;
    if (!row) continue;
    row.on_off_moving_status = source?.on_off_moving_status;
    row.time = source?.time ?? 0;
  }
}

/** For pages that watch the age of the data: a camera is there as long as anything of its customer speaks. */
export function signsOfDependentThings(
  things: readonly Thing[] | undefined,
  messages: readonly LatestDataRecord[],
  client_id: number | string,
): LatestDataRecord[] {
  const time = maxBy(messages, (message) => message.time)?.time;
  if (!time) return [];
  const dependent = listOf(things).filter((thing) => isDependent(thing, Number(client_id)));
  return dependent.map(({ id }) => ({ thing_id: id, time, data: {} }));
}

/** Run states of things of any kind, cameras included; without messages those of a new list. */
export function rateThings(
  offlineArray: readonly Connectivity[],
  totalData: { things?: Thing[] },
  rows: readonly LatestRow[],
  digest: ListedThings,
  client_id: number | string,
  messages: readonly LatestDataRecord[] = [],
): LatestRow[] {
  const rated = buildRunStatusRows(offlineArray, totalData, rows, digest);
  const newest = maxBy(messages, ({ time }) => time);
  copyStatusToDependentThings(totalData, rated, newest, client_id);
  return rated;
}
