import { findByThing, type LatestRow } from "@/data/live";
import { RunStatus, type Thing, type ThingCategory } from "@/data/records";
import { assetOf, passes, type Asset } from "../../../pieces/assets/assets";
import type { PanelViewFilters } from "../../../pieces/assets/filters";

const urgencyOf = ({ faults, on_off_moving_status }: Asset) =>
  faults.length > 0 ? 0 : on_off_moving_status === RunStatus.notConnected ? 1 : 2;

/** The things that pass the filters: those with faults first, then those that are not connected. */
export const shownAssets = (
  things: readonly Thing[],
  categories: readonly ThingCategory[],
  rows: readonly LatestRow[],
  filters: PanelViewFilters,
): Asset[] => {
  const known = new Map(categories.map((category) => [category.id, category]));
  return things
    .flatMap((thing) => {
      const row = findByThing(rows, thing.id);
      const category = known.get(thing.category);
      return row && category ? assetOf(thing, row, category) : [];
    })
    .filter(passes(filters))
    .sort((one, other) => urgencyOf(one) - urgencyOf(other));
};
