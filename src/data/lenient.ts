import { isNotNil } from "es-toolkit";

/** The platform's replies don't always hold what was promised: these read them without failing. */

/** The entries of a list, in a new one; none for what is no list. */
export const listOf = <Item>(list: readonly Item[] | null | undefined): NonNullable<Item>[] =>
  Array.isArray(list) ? list.filter(isNotNil) : [];

/** The decimal number that a value begins with, NaN for none. */
export function numberOf(value: unknown): number {
  return typeof value === "number" ? value : Number.parseFloat(String(value));
}

/** That number without its fraction. */
export const wholeOf = (value: unknown) => Math.trunc(numberOf(value));

/** Nothing was entered; 0 and false are values. */
export const isBlank = (value: unknown) => value === undefined || value === null || value === "";
