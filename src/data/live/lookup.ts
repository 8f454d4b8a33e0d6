type Listed = { thing_id: number } | { id: number };

const idOf = (entry: Listed) => ("thing_id" in entry ? entry.thing_id : entry.id);

interface Places {
  length: number;
  of: Map<number, number>;
}

const known = new WeakMap<readonly Listed[], Places>();

function notePlaces(list: readonly Listed[]): Places {
  const places: Places = { length: list.length, of: new Map() };
  for (const [at, entry] of list.entries()) if (entry) places.of.set(idOf(entry), at);
  known.set(list, places);
  return places;
}

/**
 * The entry is looked at before its place counts: a list that was sorted or cut since must never
 * give another machine.
 */
function placeOf(list: readonly Listed[], id: number): number | undefined {
  const places = known.get(list);
  const at = places?.of.get(id);
  const entry = at === undefined ? undefined : list[at];
  const holds = at === undefined || (entry && idOf(entry) === id);
  return holds && places?.length === list.length ? at : notePlaces(list).of.get(id);
}

/** Ids arrive as numbers and as texts. */
export const thingIdOf = (id: unknown): number => Number.parseInt(String(id), 10);

/** The entry of one thing, in constant time, of a list that holds each thing once. */
export function findByThing<Entry extends Listed>(
  list: readonly Entry[] | undefined,
  id: number | string | undefined,
): Entry | undefined {
  const at = Array.isArray(list) ? placeOf(list, thingIdOf(id)) : undefined;
  return at === undefined ? undefined : list?.[at];
}

/** The same entries in a new list, so that the screen sees a change. */
export function renewList<Entry extends Listed>(list: readonly Entry[]): Entry[] {
  const renewed = [...list];
  const places = known.get(list);
  if (places) known.set(renewed, places);
  return renewed;
}

/** A new list in which the entry stands for the one that its thing had. */
export function replaceByThing<Entry extends Listed>(list: readonly Entry[], entry: Entry): Entry[] {
  const renewed = renewList(list);
  const at = placeOf(renewed, idOf(entry));
  if (at !== undefined) renewed[at] = entry;
  return renewed;
}
