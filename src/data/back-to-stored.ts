import { isEqual } from "es-toolkit";

/**
 * The draft after a choice: whoever goes back to what is stored gets what is stored. When all `chosen` fields are as
 * they were at first, those that `hang` on them are read from there; any other choice leaves the draft as it made it.
 */
export function backToStored<Draft extends object>(
  draft: Draft,
  first: Draft,
  chosen: readonly (keyof Draft)[],
  hang: readonly (keyof Draft)[],
): Draft {
  if (!chosen.every((name) => isEqual(draft[name], first[name]))) return draft;
  // Also what was absent: a component's state would keep what stands there now.
  return { ...draft, ...Object.fromEntries(hang.map((name) => [name, first[name]])) };
}
