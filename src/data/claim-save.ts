import { uniq } from "es-toolkit";
import { RequestFailure } from "./requests/RequestFailure";
import { RequestSlots } from "./requests/slots";

/** They outlive the page: whoever leaves a save that hangs may come back and save something else. */
const saves = new RequestSlots();

/**
 * For a save that first reads what is stored. Claim the records before that, and call what this returns right before
 * sending: it throws when one of them was claimed again meanwhile. A change that needs no reading only claims them.
 */
export function claimSave(
  scope: string,
  ids: readonly (number | string)[],
  reason = "An earlier change was not sent, as a later one was made.",
): () => void {
  const claims = uniq(ids).map((id) => saves.claim(`${scope} ${id}`));
  return () => {
    if (!claims.every((holds) => holds())) throw new RequestFailure("failed", reason);
  };
}
