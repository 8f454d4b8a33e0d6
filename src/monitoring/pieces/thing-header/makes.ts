import type { Thing, ThingCategory } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyIn, settled } from "@/data/requests/outcome";
import { getThingMakeNames, type MakeNames } from "@/data/things";

export type MakesByCategory = Partial<Record<number, MakeNames>>;

/** One request for each category whose makes are shown. Where no name can be had, the key that a thing carries stands. */
export async function loadMakes(
  { client_id, application_id }: ClientApplication,
  things: readonly Thing[],
  categories: readonly ThingCategory[],
): Promise<MakesByCategory> {
  const withMake = new Set(
    things.filter((thing) => thing.thing_details?.make).map((thing) => thing.category),
  );
  const shown = categories.filter(({ id, is_thing_details }) => is_thing_details && withMake.has(id));
  const named = shown.map(async ({ id }) => {
    const names = await settled(getThingMakeNames(client_id, application_id, id));
    return [id, replyIn(names) ?? {}] as const;
  });
  return Object.fromEntries(await Promise.all(named));
}
