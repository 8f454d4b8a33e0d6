import { isEqual, isPlainObject, uniq } from "es-toolkit";

type Entries = Record<string, unknown>;
type Lists = [now: unknown[], before: unknown[], after: unknown[]];
const isList = (value: unknown) => Array.isArray(value);
const isRecord = (value: unknown): value is Entries => isPlainObject(value);

/** What tells the entries of a list apart: a record goes by its id. */
const nameOf = (entry: unknown) => (isRecord(entry) ? (entry["id"] ?? entry["application_id"]) : entry);

function listOver(...lists: Lists): unknown[] {
  const [now, before, after] = lists;
  const names = lists.map((list) => list.map(nameOf));
  // Nobody can tell what was added to a list whose entries have no names of their own.
  if (names.some((list) => list.includes(undefined) || uniq(list).length < list.length)) return after;
  const [stand, were, are] = names as Lists;
  const kept = now.flatMap((entry, place) => {
    const name = stand[place];
    if (!are.includes(name)) return were.includes(name) ? [] : [entry];
    return [laidOver(entry, before[were.indexOf(name)], after[are.indexOf(name)])];
  });
  const added = after.filter((_, place) => !were.includes(are[place]) && !stand.includes(are[place]));
  return [...kept, ...added];
}

/**
 * What is stored now, with what has changed between `before` (as it was shown) and `after`: in records field
 * by field, in lists by what was added and taken out. A save replaces a whole record, so whatever wasn't
 * touched, or never shown, has to go back as it came. Blanks around what was typed or pasted are not stored.
 */
export function laidOver<Value>(now: Value, before: unknown, after: unknown): Value;
export function laidOver(now: unknown, before: unknown, after: unknown): unknown {
  if (isEqual(before, after)) return now;
  if (typeof after === "string") return after.trim();
  if (isRecord(now) && isRecord(after)) {
    const was = isRecord(before) ? before : {};
    const keys = uniq([now, was, after].flatMap(Object.keys));
    const values = keys.map((key) => [key, laidOver(now[key], was[key], after[key])] as const);
    return Object.fromEntries(values.filter(([key, value]) => value !== undefined || key in now));
  }
  const lists = [now, before ?? [], after];
  return !isEqual(now, before) && lists.every(isList) ? listOver(...(lists as Lists)) : after;
}
