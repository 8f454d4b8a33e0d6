import { listOf } from "../lenient";
import {
  RunStatus,
  type ConnectivityStatus,
  type Event,
  type LatestDataRecord,
  type Thing,
} from "../records";
import { findByThing, replaceByThing, thingIdOf } from "./lookup";

/**
 * The newest values of one thing. A row stays the same object from one load of the things list
 * to the next: what changes is its content, and the list that holds it.
 */
export interface LatestRow extends LatestDataRecord {
  /** Run state: "1" running or online, "2" not connected, "0" or empty stopped. */
  OnOffStatus?: string;
}

/** What this module reads of a things digest. */
export interface ListedThings {
  all_thing_ids: number[];
  things_list: { id: number; offline_timeout?: number }[];
}

/** A value as whole-number text; empty for zero and for what is no number. */
const wholeNumberText = (value: unknown) => String(Number.parseInt(String(value), 10) || "");

/** State of a thing whose newest data is younger than its time-out, or is not. */
export type StateRule = (row: LatestRow, isFresh: boolean) => string;

export const machineState: StateRule = (row, isFresh) =>
  isFresh ? wholeNumberText(row.data["mc_st"]) : RunStatus.notConnected;

/** For things of any kind: those without a machine are online or not, and a stopped machine is "0". */
export function thingState({ data }: LatestRow, isFresh: boolean): string {
  if (!isFresh) return RunStatus.notConnected;
  return "mc_st" in data ? wholeNumberText(data["mc_st"]) || RunStatus.stopped : RunStatus.running;
}

export interface Connectivity {
  thing_id: number;
  status: ConnectivityStatus | undefined;
}

export const getOnlineOfflineArray = (things: readonly Thing[] | null | undefined): Connectivity[] =>
  listOf(things).map(({ id, status }) => ({ thing_id: id, status }));

/** Follows the "Online" and "Offline" tags of events; "Online" wins where both stand. */
export function realTimeEventsUpdate(offlineArray: Connectivity[], events: readonly Event[]): Connectivity[] {
  return events.reduce((known, { entity_type, entity_id, tags }) => {
    const thing_id = thingIdOf(entity_id);
    if (entity_type !== "thing" || !Array.isArray(tags) || !findByThing(known, thing_id)) return known;
    if (tags.includes("Online")) return replaceByThing(known, { thing_id, status: "online" });
    return tags.includes("Offline") ? replaceByThing(known, { thing_id, status: "offline" }) : known;
  }, offlineArray);
}

/**
 * The status to show: "2" for a thing that is listed offline, else the one handed in. Pages that
 * take an unlisted thing for offline, too, say so with the last argument.
 */
export function checkOfflineOnlineStatus(
  offlineArray: readonly Connectivity[],
  status: string,
  thing_id: number | string,
  unlisted = status,
): string {
  const listed = findByThing(offlineArray, thing_id)?.status;
  if (!listed) return unlisted;
  return listed === "offline" ? RunStatus.notConnected : status;
}

/**
 * What a vehicle says of itself, however long ago. Pages keep it as it is for the trip drawer
 * and show it through `checkOfflineOnlineStatus`.
 */
export const vehicleState: StateRule = ({ data }) => wholeNumberText(data["mc_st"]) || RunStatus.stopped;

export type StatusFilter = "all_things" | "running" | "switch_off" | "offline";

export interface ThingsByStatus {
  /** The things that the chosen filter shows. */
  latestRcvd: number[];
  onlineDgs: number[];
  offlineDgs: number[];
  switchOffDgs: number[];
}

const filterOf: Record<string, StatusFilter | undefined> = {
  "1": "running",
  "2": "offline",
  "0": "switch_off",
  "": "switch_off",
};

/** Sorts things by run state. A state of its own kind counts as stopped, but only "all_things" shows it. */
export function latestDataFunc(
  rows: readonly LatestRow[],
  type: string,
  statusOf: (row: LatestRow) => string | undefined = (row) => row.OnOffStatus,
): ThingsByStatus {
  const lists: ThingsByStatus = { latestRcvd: [], onlineDgs: [], offlineDgs: [], switchOffDgs: [] };
  for (const row of rows) {
    const filter = filterOf[statusOf(row) ?? ""];
    if (type === "all_things" || type === filter) lists.latestRcvd.push(row.thing_id);
    if (filter === "running") lists.onlineDgs.push(row.thing_id);
    else if (filter === "offline") lists.offlineDgs.push(row.thing_id);
    else lists.switchOffDgs.push(row.thing_id);
  }
  return lists;
}

interface StatusTile {
  key: string;
  name: string;
  value: number;
}

/** The status tiles with their counts, and with the names that a page gives them. */
export function filterCardFuncTion<Tile extends StatusTile, Template extends { data: Tile[] }>(
  template: Template,
  total: number,
  { onlineDgs, switchOffDgs, offlineDgs }: ThingsByStatus,
  names: Partial<Record<StatusFilter, string>> = {},
): Template {
  const counts: Record<StatusFilter, number> = {
    all_things: total,
    running: onlineDgs.length,
    switch_off: switchOffDgs.length,
    offline: offlineDgs.length,
  };
  const data = template.data.map((tile) => ({
    ...tile,
    name: names[tile.key as StatusFilter] ?? tile.name,
    value: counts[tile.key as StatusFilter],
  }));
  return { ...template, data };
}
