import { getActiveFaults } from "@/data/faults";
import { findByThing, type LatestRow } from "@/data/live";
import { RunStatus, type Thing, type ThingCategory } from "@/data/records";
import { rememberEach } from "@/data/remember";
import type { PanelViewFilters } from "./filters";

/** A listed thing with what decides whether, and where, it is shown. */
export interface Asset {
  thing: Thing;
  row: LatestRow;
  category: ThingCategory;
  on_off_moving_status: string;
  status_options: readonly string[];
  faults: { name?: string }[];
}

const statesOf: Record<string, string[] | undefined> = {
  Online: [RunStatus.running, RunStatus.stopped, ""],
  Offline: [RunStatus.notConnected],
  Running: [RunStatus.running],
  Moving: [RunStatus.running],
  Stopped: [RunStatus.stopped, ""],
};

/** The values stand beside their row: it stays the same object when they change. */
const assetOf = rememberEach(
  (
    row: LatestRow,
    _values: LatestRow["data"],
    _time: number,
    on_off_moving_status: string,
    thing: Thing,
    category: ThingCategory,
  ): Asset => ({
    thing,
    row,
    category,
    on_off_moving_status,
    status_options: category.status_options ?? [],
    faults: getActiveFaults(thing, row),
  }),
);

function isShown({ thing, status_options, on_off_moving_status }: Asset, filters: PanelViewFilters) {
  const { site, category, on_off_status, search } = filters;
  return (
    thing.name.toLowerCase().includes(search.toLowerCase()) &&
    (category === "all" || thing.category === category) &&
    (site === "all" || thing.site_id === site) &&
    (!on_off_status ||
      (status_options.includes(on_off_status) &&
        Boolean(statesOf[on_off_status]?.includes(on_off_moving_status))))
  );
}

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
      if (!row || !category) return [];
      const status = row.OnOffStatus ?? RunStatus.notConnected;
      return assetOf(row, row.data, row.time, status, thing, category);
    })
    .filter((asset) => isShown(asset, filters))
    .sort((one, other) => urgencyOf(one) - urgencyOf(other));
};
