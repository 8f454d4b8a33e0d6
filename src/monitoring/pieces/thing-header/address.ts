import type { PageProps } from "@/data/access";
import { numberOf } from "@/data/lenient";
import { getPagePath, readQuery } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import type { TrendChoice } from "../parameters/ParameterTrends";
import { hasThingView } from "../thing-views";

export type ThingView = "detailed-view" | "real-time";

/** What the page shows: the address names it, so that it can be opened again as it was. */
export interface Shown extends TrendChoice {
  thing_id?: number;
}

/** The text as it stands: other pages read it in the same way. */
const filterOf = (search: string) => /filter=([^&?]*)/.exec(search)?.[1] ?? "";

/** The pages that lead to a thing, by what its address calls them. */
const origins = { panel: "panel-view?view=panel", assets: "asset-dashboard", map: "map-view" };

function cameFrom(search: string): keyof typeof origins {
  if (search.includes("panel")) return "panel";
  return search.includes("from=assets") ? "assets" : "map";
}

/** The list that the user came from, with its filter. */
function originOf(search: string): string {
  const filter = filterOf(search);
  return `?from=${cameFrom(search)}${filter && `?filter=${filter}`}`;
}

export function readAddress(search: string): Shown {
  const { thing_id, selected_param, time_duration, from_time, upto_time } = readQuery(search);
  const [from, upto] = [numberOf(from_time), numberOf(upto_time)];
  return {
    thing_id: Number.parseInt(thing_id ?? "", 10) || undefined,
    selected_param,
    time_duration,
    custom: time_duration === "custom" && upto > from ? [from, upto] : undefined,
  };
}

export function detailedViewPath(page: PageProps, { thing_id, ...trend }: Shown): string {
  const { selected_param, time_duration, custom } = trend;
  const values = {
    thing_id,
    selected_param,
    time_duration,
    from_time: custom?.[0],
    upto_time: custom?.[1],
  };
  const query = Object.entries(values)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => `&${key}=${encodeURIComponent(value!)}`);
  return getPagePath(page, `detailed-view${originOf(page.location.search)}${query.join("")}`, true);
}

export const realTimePath = (page: PageProps, thing_id: number | undefined) =>
  getPagePath(page, `real-time${originOf(page.location.search)}&thing_id=${thing_id}`, true);

/** Back to the list that the user came from. Partners have no map of some kinds of things: there it is the cards. */
export function listPath(page: PageProps, thing: Thing): string {
  const { search } = page.location;
  const filter = filterOf(search);
  const from = cameFrom(search);
  const list = from === "map" && !hasThingView(page, "map-view", thing, true) ? "panel" : from;
  return getPagePath(page, `${origins[list]}${filter && `?filter=${filter}`}`, true);
}
