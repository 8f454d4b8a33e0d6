import { getActiveFaults } from "@/data/faults";
import type { LatestRow } from "@/data/live";
import { RunStatus, type Thing, type ThingCategory } from "@/data/records";
import { rememberEach } from "@/data/remember";
import { forSearch } from "@/data/searching";
import type { PanelViewFilters } from "./filters";

/** A listed thing with what decides whether, and where, it is shown. */
export interface Asset {
  thing: Thing;
  row: LatestRow;
  category: ThingCategory;
  on_off_moving_status: string;
  status_options: readonly string[];
  faults: ReturnType<typeof getActiveFaults>;
  /** The name in lower case. */
  searched: string;
}

const statesOf: Record<string, string[] | undefined> = {
  Online: [RunStatus.running, RunStatus.stopped, ""],
  Offline: [RunStatus.notConnected],
  Running: [RunStatus.running],
  Moving: [RunStatus.running],
  Stopped: [RunStatus.stopped, ""],
};

/** The values stand beside their row: it stays the same object when they change. */
const assetAt = rememberEach(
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
    searched: forSearch(thing.name),
  }),
);

/** The same record for as long as nothing about the thing changes. */
export const assetOf = (thing: Thing, row: LatestRow, category: ThingCategory): Asset =>
  assetAt(row, row.data, row.time, row.OnOffStatus ?? RunStatus.notConnected, thing, category);

type Choice = Pick<PanelViewFilters, "site" | "category" | "on_off_status" | "search">;

/** The test whether an asset passes the filters. */
export function passes({ site, category, on_off_status, search }: Choice) {
  const text = forSearch(search);
  const states = statesOf[on_off_status] ?? [];
  return ({ searched, thing, status_options, on_off_moving_status }: Asset) =>
    searched.includes(text) &&
    (category === "all" || thing.category === category) &&
    (site === "all" || thing.site_id === site) &&
    (!on_off_status || (status_options.includes(on_off_status) && states.includes(on_off_moving_status)));
}
