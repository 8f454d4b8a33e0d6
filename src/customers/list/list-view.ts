import { listOf } from "@/data/lenient";
import { keptRows } from "@/kit/filters/named";
import type { Viewer } from "../viewer";
import type { Loaded } from "./CustomerSource";
import { type Choice, filtersOf, ofAccountType } from "./filters";
import { groupedRows } from "./rows";

/** All that follows from the replies and the filters; a keystroke in the search leaves it alone. */
export function listViewOf(
  { listing, whole, staff }: Loaded,
  choice: Choice,
  viewer: Viewer,
  isPhone: boolean,
) {
  const { values } = choice;
  const filters = filtersOf(
    { rows: whole?.rows ?? [], applications: whole?.applications, staff },
    choice,
    viewer,
    isPhone,
  );
  const asked = ofAccountType(listing?.rows ?? [], listing?.query ? undefined : values.account);
  const partners = values.vendor ? [values.vendor] : listOf(listing?.vendors).map(({ id }) => id);
  return {
    filters,
    rows: groupedRows(keptRows(asked, filters, values), listing?.customer_groups),
    /** Whom no search hides. */
    always: new Set(viewer.side === "owner" ? partners.map(Number) : []),
  };
}
