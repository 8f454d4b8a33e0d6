import { findByThing, type LatestRow } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import { positionOf } from "@/kit/maps/geometry";
import type { LivePointer } from "@/kit/maps/MapGoogleLive";
import { stateColours, thingPin, type PinMark, type PinOutline, type PinState } from "@/kit/maps/pictures";
import { kvaText } from "../panel-record/panel-record";

const marks: Record<number, PinMark | undefined> = {
  [ThingCategoryId.fuelTank]: "tank",
  [ThingCategoryId.compressor]: "compressor",
};

/** Some partners have markers of their own. */
const outlines: Record<number, PinOutline | undefined> = { 1062: "badge", 1140: "shield" };

const isMoving = (row: LatestRow) => Boolean(Number.parseInt(String(row.data["is_moving"]), 10));

function pinState(row: LatestRow, status: string, isTank: boolean): PinState {
  if (status === "2") return "notConnected";
  if (!isTank && isMoving(row)) return "moving";
  return status === "1" ? "running" : "stopped";
}

/** Where a machine is: what it reports itself goes before where it was set up. */
export function placeOf(thing: Thing, row: LatestRow | undefined) {
  const { lat, long } = row?.data ?? {};
  const reported = Number(lat) && Number(long) && Number(lat) !== -1 && Number(long) !== -1;
  return (reported && positionOf({ lat, lng: long })) || { lat: thing.latitude, lng: thing.longitude };
}

/** Markers of the machines of the chosen tile. */
export function pointersOf(
  thing_ids: readonly number[],
  things: readonly Thing[],
  rows: readonly LatestRow[],
  statusOf: (row: LatestRow) => string,
  vendor_id?: number,
): LivePointer[] {
  return thing_ids.flatMap((id) => {
    const thing = findByThing(things, id);
    const row = findByThing(rows, id);
    if (!thing || !row) return [];
    const status = statusOf(row);
    const isTank = thing.category === ThingCategoryId.fuelTank;
    const state = pinState(row, status, isTank);
    return {
      id,
      ...placeOf(thing, row),
      hoverText: thing.name,
      kva: kvaText(thing),
      is_moving: isMoving(row),
      moving_start_time: Number(row.data["moving_start_time"]) || undefined,
      isDgOffline: status === "2",
      icon: thingPin(marks[thing.category] ?? "generator", state, outlines[Number(vendor_id)]),
    };
  });
}

const running = { name: "Running", color: stateColours.running };
const moving = { name: "Moving", color: stateColours.moving };
const stopped = { name: "Stopped", color: stateColours.stopped };
const notConnected = { name: "Not Connected", color: stateColours.notConnected };

const legends: Record<string, (typeof running)[] | undefined> = {
  all_things: [running, moving, stopped, notConnected],
  running: [running],
  switch_off: [stopped, moving],
  offline: [notConnected],
};

/** What the colours mean that the chosen tile can show. */
export const legendOf = (tile: string, canMove = true) =>
  (legends[tile] ?? []).filter((entry) => canMove || entry !== moving);
