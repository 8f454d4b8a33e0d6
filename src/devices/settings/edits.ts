import { omitBy } from "es-toolkit";

/** Forms give texts where the service may hold numbers: "60" is 60. */
export const isSameText = (one: unknown, other: unknown) => String(one ?? "") === String(other ?? "");

/** Those edits that differ from a record. What was typed back to its stored value is no change. */
export const changesTo = <Fields extends object>(record: Fields, edits: Partial<Fields>) =>
  omitBy(edits, (value, key) => isSameText(value, record[key as keyof Fields])) as Partial<Fields>;

/** Whether a record says all that the edits say: so the answer to a save is told from other messages. */
export const holdsEdits = <Fields extends object>(record: Fields, edits: Partial<Fields>) =>
  Object.keys(changesTo(record, edits)).length === 0;
