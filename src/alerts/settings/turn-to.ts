import type { RouteProps } from "@/data/access";
import { confirmDiscard } from "@/kit/feedback/confirm-discard";
import { type AddressChanges, addressWith } from "../address";

let holdsTyped: (() => boolean) | undefined;

/** A list tells whether it holds something that was typed and not saved. Gives back what ends that. */
export function guardTyped(test: () => boolean): () => void {
  holdsTyped = test;
  return () => {
    if (holdsTyped === test) holdsTyped = undefined;
  };
}

/** Shows another thing, tab or application; what was typed in the list that goes is not dropped unasked. */
export function turnTo(
  page: Pick<RouteProps, "location" | "history">,
  changes: AddressChanges,
  way: "replace" | "push" = "replace",
) {
  const turn = () => page.history[way](addressWith(page, changes));
  if (holdsTyped?.()) confirmDiscard(turn);
  else turn();
}
