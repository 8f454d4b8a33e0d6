import { isEqual, mapValues } from "es-toolkit";
import type { Fields } from "@/data/records";

/**
 * A stored record with what has changed between `before` (as it was shown) and `after`. A save
 * replaces the whole record, so whatever wasn't touched, or never shown, has to go back as it came.
 * Blanks around what was typed or pasted are not stored.
 */
export function laidOver<Stored extends object>(stored: Stored, before: object = {}, after: object = {}) {
  const result: Record<string, unknown> = { ...(stored as object) };
  const [was, is] = [new Map(Object.entries(before)), new Map(Object.entries(after))];
  for (const key of new Set([...was.keys(), ...is.keys()])) {
    if (isEqual(was.get(key), is.get(key))) continue;
    const value = is.get(key);
    if (value === undefined) delete result[key];
    else result[key] = typeof value === "string" ? value.trim() : value;
  }
  return result as Stored;
}

/** The same for fields that give texts: where a number was stored, a number goes back. */
export const typedOver = <Stored extends object>(stored: Stored, before: object, after: Fields) =>
  laidOver(
    stored,
    before,
    mapValues(after, (value, key) =>
      typeof stored[key as keyof Stored] === "number" && String(Number(value)) === String(value).trim()
        ? Number(value)
        : value,
    ),
  );
