import { listOf } from "../lenient";
import { RunStatus, type LatestDataRecord, type Thing } from "../records";
import { rememberEach } from "../remember";
import { findByThing } from "./lookup";
import type { LatestRow } from "./run-state";
import { isNewest } from "./updates";

const stateKeysOf = rememberEach((thing: Thing) => [
  "mc_st",
  "dg_lock_status",
  ...listOf(thing.parameters)
    .filter(({ type }) => type === "fault")
    .map(({ key }) => key),
]);

/**
 * For pages that take new values once a minute: the messages that can't wait, because a machine
 * started, stopped or failed, was locked, or is heard of again.
 */
export const urgentOf = (
  messages: readonly LatestDataRecord[],
  rows: readonly LatestRow[],
  things: readonly Thing[] | undefined,
): LatestDataRecord[] =>
  messages.filter((message) => {
    const { thing_id, data } = message;
    const row = findByThing(rows, thing_id);
    const thing = findByThing(things, thing_id);
    if (!row || !thing || !isNewest(message, row)) return false;
    return (
      row.OnOffStatus === RunStatus.notConnected ||
      stateKeysOf(thing).some((key) => key in data && data[key] !== row.data[key])
    );
  });
