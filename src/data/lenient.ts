/** The platform's replies don't always hold what was promised: these read them without failing. */

/** The records of a list; nothing for what is no list. */
export function recordsOf<Item>(list: readonly Item[] | null | undefined): readonly NonNullable<Item>[] {
  if (!Array.isArray(list)) return [];
  return list.includes(null) ? list.filter((item) => item !== null) : list;
}

/** The decimal number that a value begins with, NaN for none. */
export function numberOf(value: unknown): number {
  return typeof value === "number" ? value : Number.parseFloat(String(value));
}
