import type { PageProps } from "@/data/access";
import { findByThing, type LatestRow } from "@/data/live";
import { readQuery } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import type { ThingEntry } from "@/kit/things/AntDrawerWithSearch";
import { getThingPreference } from "./stored-choices";

export const namedThingOf = ({ location }: PageProps) => readQuery(location.search)["thing_id"] || undefined;

/** The thing that the address names, even if that is none; else the one last looked at, or the first. */
export function chosenThingOf(page: PageProps, things: readonly Thing[]): Thing | undefined {
  const named = namedThingOf(page);
  if (named) return findByThing(things, named);
  return findByThing(things, getThingPreference(page)) ?? things[0];
}

export const drawerEntriesOf = (things: readonly Thing[], rows: readonly LatestRow[]): ThingEntry[] =>
  things
    .map(({ id, name }) => ({ id, name, onOffStatus: findByThing(rows, id)?.OnOffStatus }))
    .sort((one, other) => (one.name < other.name ? -1 : Number(one.name > other.name)));
