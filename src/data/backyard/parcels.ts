import { isPlainObject } from "es-toolkit";

/* The screen stands still while a message is copied, so the long lists of an input travel ahead of it, in parts. */

export interface Parcel {
  /** The fields that lead from the input to its list. */
  path: string[];
  items: unknown[];
}

const ITEMS_AT_ONCE = 250;
/** Lists that lie deeper go with the input. */
const DEPTH = 4;

/** A copy of the input whose long lists are empty, and what they held. */
export function splitOff<Input>(input: Input): { rest: Input; parcels: Parcel[] } {
  const parcels: Parcel[] = [];
  function restOf(value: unknown, path: string[]): unknown {
    if (Array.isArray(value) && value.length > ITEMS_AT_ONCE) {
      for (let at = 0; at < value.length; at += ITEMS_AT_ONCE) {
        parcels.push({ path, items: value.slice(at, at + ITEMS_AT_ONCE) });
      }
      return [];
    }
    if (!isPlainObject(value) || path.length === DEPTH) return value;
    return Object.fromEntries(
      Object.entries(value).map(([key, field]) => [key, restOf(field, [...path, key])]),
    );
  }
  return { rest: restOf(input, []) as Input, parcels };
}

/** Fills the lists again. */
export function putTogether<Input>(rest: Input, parcels: readonly Parcel[]): Input {
  for (const { path, items } of parcels) {
    const list = path.reduce<unknown>((record, key) => (record as Record<string, unknown>)[key], rest);
    (list as unknown[]).push(...items);
  }
  return rest;
}
