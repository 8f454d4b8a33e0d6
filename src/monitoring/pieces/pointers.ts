import { CustomerSpecificIds } from "@/data/access";
import { kindOf } from "@/data/categories/kinds";
import type { PinOutline, PinState } from "@/data/categories/pins";
import { findByThing, type LatestRow } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import { rememberEach } from "@/data/remember";
import { pathLength, positionOf, positionText } from "@/kit/maps/geometry";
import type { LivePointer } from "@/kit/maps/MapGoogleLive";
import { legendEntry, thingPin } from "@/kit/maps/pictures";
import { ratingText } from "./panel-card/panel-record";

/** Some partners have markers of their own. */
const outlines: Record<number, PinOutline | undefined> = {
  [CustomerSpecificIds.corvaneVendor]: "badge",
  [CustomerSpecificIds.variantVendor]: "shield",
};

const isMoving = (row: LatestRow) => Boolean(Number.parseInt(String(row.data["is_moving"]), 10));

function pinState(row: LatestRow, status: string, isTank: boolean, canMove: boolean): PinState {
  if (status === "2") return "notConnected";
  if (canMove && !isTank && isMoving(row)) return "moving";
  return status === "1" ? "running" : "stopped";
}

/** Where a machine says that it is. */
function reportedPlaceOf(row: LatestRow | undefined) {
  const { lat, long } = row?.data ?? {};
  const isReported = Number(lat) && Number(long) && Number(lat) !== -1 && Number(long) !== -1;
  return isReported ? positionOf({ lat, lng: long }) : undefined;
}

/** Where a machine is: what it reports itself goes before where it was set up. */
export const placeOf = (thing: Thing, row: LatestRow | undefined) =>
  reportedPlaceOf(row) ?? { lat: thing.latitude, lng: thing.longitude };

/** Metres within which a machine is still where it was set up. */
const NEARBY = 1000;

/**
 * Where a machine is, in words, as far as that is known without the place service. The stored address is that of where
 * it was set up: nobody should look there for one that has left.
 */
export function knownPlaceOf(thing: Thing, row: LatestRow | undefined): string | undefined {
  const reported = reportedPlaceOf(row);
  const home = positionOf({ lat: thing.latitude, lng: thing.longitude });
  const hasLeft =
    kindOf(thing.category)?.isVehicle || (reported && home && pathLength([home, reported]) > NEARBY);
  return reported && hasLeft ? positionText(reported) : thing.address;
}

/** What differs between the pages with such a map. */
export interface PinLook {
  vendor_id?: number;
  /** Machines on a lorry look different; on some pages none is. */
  canMove: boolean;
}

/** The values stand beside their row: it stays the same object when they change. */
const pointerOf = rememberEach(
  (
    row: LatestRow,
    _values: LatestRow["data"],
    thing: Thing,
    status: string,
    canMove: boolean,
    vendor_id?: number,
  ): LivePointer => {
    const isTank = thing.category === ThingCategoryId.fuelTank;
    const state = pinState(row, status, isTank, canMove);
    return {
      id: thing.id,
      ...placeOf(thing, row),
      hoverText: thing.name,
      kva: ratingText(thing),
      is_moving: canMove && isMoving(row),
      moving_start_time: Number(row.data["moving_start_time"]) || undefined,
      isDgOffline: status === "2",
      icon: thingPin(thing.category, state, outlines[Number(vendor_id)]),
    };
  },
);

/** Markers of the machines of the chosen tile. */
export const pointersOf = (
  thing_ids: readonly number[],
  things: readonly Thing[],
  rows: readonly LatestRow[],
  statusOf: (row: LatestRow) => string,
  { vendor_id, canMove }: PinLook,
): LivePointer[] =>
  thing_ids.flatMap((id) => {
    const thing = findByThing(things, id);
    const row = findByThing(rows, id);
    return thing && row ? pointerOf(row, row.data, thing, statusOf(row), canMove, vendor_id) : [];
  });

const running = legendEntry("Running", "running");
const moving = legendEntry("Moving", "moving");
const stopped = legendEntry("Stopped", "stopped");
const notConnected = legendEntry("Not Connected", "notConnected");

const legends: Record<string, (typeof running)[] | undefined> = {
  all_things: [running, moving, stopped, notConnected],
  running: [running],
  switch_off: [stopped, moving],
  offline: [notConnected],
};

/** What the colours mean that the chosen tile can show. */
export const legendOf = (tile: string, canMove: boolean, runningName = running.name) =>
  (legends[tile] ?? [])
    .filter((entry) => canMove || entry !== moving)
    .map((entry) => (entry === running ? { ...entry, name: runningName } : entry));
