import type { RouteProps } from "@/data/access";
import { askIfUnsaved } from "@/kit/forms/HoldsEntries";
import { type AddressChanges, addressWith } from "../address";

/** Shows another thing, tab or application. */
export const turnTo = (
  page: Pick<RouteProps, "location" | "history">,
  changes: AddressChanges,
  way: "replace" | "push" = "replace",
) => askIfUnsaved(() => page.history[way](addressWith(page, changes)));
