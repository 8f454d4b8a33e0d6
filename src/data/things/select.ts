import { listOf, numberOf } from "../lenient";
import type { Thing } from "../records";

export function getThingsOfCategory(reply: { things?: Thing[] } | null | undefined, category_id: number) {
  const totalThings = listOf(reply?.things).filter((thing) => thing.category === category_id);
  return { filteredThingWithFuelTankThingIds: totalThings.map((thing) => thing.id), totalThings };
}

/** The fuel parameters of a tank's chambers, as far as the thing has them. */
export function getFuelChamberKeys(thing: Thing | null | undefined): string[] {
  const count = Math.trunc(numberOf(thing?.thing_details?.number_of_chambers));
  const keys = listOf(thing?.parameters).map((parameter) => parameter.key);
  const chamberOf = (key: string) => Number(/^fuel_c([1-9]\d*)$/.exec(key)?.[1]);
  return [...new Set(keys)]
    .filter((key) => chamberOf(key) <= count)
    .sort((one, other) => chamberOf(one) - chamberOf(other));
}

/** The things with these ids, in the order of the ids. */
export function thingsByIds(things: readonly Thing[], ids: readonly number[]): Thing[] {
  const byId = new Map(things.map((thing) => [thing.id, thing]));
  return ids.flatMap((id) => byId.get(id) ?? []);
}
