import { isNotNil } from "es-toolkit";

/** The platform's replies don't always hold what was promised: these read them without failing. */

/** The entries of a list, in a new one; none for what is no list. */
export const listOf = <Item>(list: readonly Item[] | null | undefined): NonNullable<Item>[] =>
  Array.isArray(list) ? list.filter(isNotNil) : [];

/** What our types call absent the platform may send as null: that goes, in place. */
export function dropNulls(record: object) {
  const fields = record as Record<string, unknown>;
  for (const name in fields) if (fields[name] === null) delete fields[name];
}

/** The decimal number that a value begins with, NaN for none. */
export function numberOf(value: unknown): number {
  return typeof value === "number" ? value : Number.parseFloat(String(value));
}

/** That number without its fraction. */
export const wholeOf = (value: unknown) => Math.trunc(numberOf(value));

/** The id that a value begins with, if any. */
export function idOf(value: unknown): number | undefined {
  const id = Number.parseInt(String(value), 10);
  return Number.isNaN(id) ? undefined : id;
}

/** Whether the whole of a value is a number, not only its beginning. */
export const readsAsNumber = (value: unknown) =>
  typeof value === "number"
    ? Number.isFinite(value)
    : typeof value === "string" && /^\s*([+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?|0x[\da-f]+)\s*$/i.test(value);

/** Nothing was entered; 0 and false are values. */
export const isBlank = (value: unknown) => value === undefined || value === null || value === "";
