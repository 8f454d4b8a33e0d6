import { intersection, omitBy, union, xor } from "es-toolkit";

/** Forms give texts where the platform may hold numbers: "60" is 60. In a list the order says nothing. */
const isSame = (one: unknown, other: unknown) =>
  Array.isArray(one) && Array.isArray(other)
    ? xor(one, other).length === 0
    : String(one ?? "") === String(other ?? "");

/**
 * Those edits that differ from a record. What was typed back to its stored value is no change: it
 * would hide what others save meanwhile, and overwrite it with the next save.
 */
export const changesTo = <Fields extends object>(record: Fields, edits: Partial<Fields>) =>
  omitBy(edits, (value, key) => isSame(value, record[key as keyof Fields])) as Partial<Fields>;

/** Whether a record says all that the edits say: so the answer to a save is told from other messages. */
export const holdsEdits = <Fields extends object>(record: Fields, edits: Partial<Fields>) =>
  Object.keys(changesTo(record, edits)).length === 0;

/** A choice in the order of the stored one: what is taken out and put back stands where it was. */
export const inStoredOrder = (stored: readonly number[], chosen: readonly number[]) =>
  union(intersection(stored, chosen), chosen);
