import { findByThing } from "@/data/live";
import type { Thing, ThingsListResponse } from "@/data/records";
import type { Position } from "@/kit/maps/geometry";
import { reverseGeocodeAddress } from "@/kit/maps/places";

const PARTS_OF_ADDRESS = 3;

/** Street, quarter and town of a position; empty when nothing is known. */
export async function getShortAddress(position: Position): Promise<string> {
  const address = await reverseGeocodeAddress(position);
  return address.split(", ").slice(0, PARTS_OF_ADDRESS).join(", ");
}

type Listed = Pick<ThingsListResponse, "things" | "things_categories">;

const categoryOf = (thing: Thing, { things_categories }: Listed) =>
  things_categories?.find(({ id }) => id === Number(thing.category));

/** Whether the thing's category has the view; one that says nothing about it has it. */
export function isDetailedViewEnabled(thing_id: number | string, totalData: Listed): boolean {
  const thing = findByThing(totalData.things, thing_id);
  return thing !== undefined && categoryOf(thing, totalData)?.pages?.detailed_view !== false;
}

export function isRealTimePageEnabled(thing_id: number | string, totalData: Listed): boolean {
  const thing = findByThing(totalData.things, thing_id);
  return thing === undefined || categoryOf(thing, totalData)?.pages?.real_time !== false;
}
