import * as paths from "@/data/paths/data";
import type { EventsReply, MissionQuery, ThingDataQuery } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { customersSeenBy } from "../customers";
import { refused, serve } from "../serve";
import type { Asset } from "../world/asset";
import { assetOf, assetsOf } from "../world/assets";
import { now } from "../world/clock";
import { eventTypes, faultsOf, newestEvents } from "../world/events";
import { missionOf, newestRuns } from "../world/missions";
import { rowsOf } from "../world/rows";

/** Those of the wanted things that the user may see. */
function visible(user: Account, client_id: string | number, ids?: readonly unknown[]): Asset[] | undefined {
  const customer = customerFor(user, client_id);
  if (!customer) return undefined;
  const seen = new Set(customersSeenBy(customer.id));
  if (!ids) return [...seen].flatMap(assetsOf);
  return ids
    .map((id) => assetOf(Number(id)))
    .filter((asset): asset is Asset => !!asset && seen.has(asset.customer));
}

serve(paths.thingsData, ({ params, body, user }) => {
  const query = body as unknown as ThingDataQuery;
  const assets = visible(user, params.client_id, query.things);
  return assets ? { status: "success", data: assets.flatMap((asset) => rowsOf(asset, query)) } : refused;
});

/** More than any page shows; a fleet of thousands has hundreds of thousands. */
const MOST_EVENTS = 5000;

function listEvents(assets: Asset[] | undefined, query: URLSearchParams): EventsReply {
  if (!assets) return { response: refused };
  const from = Number(query.get("generated_after")) || now() - 30 * 86_400;
  const upto = Number(query.get("generated_before")) || now() + 1;
  const tags = query.getAll("tag");
  const events = newestEvents(
    assets,
    from,
    upto,
    Number(query.get("results_per_page")) || MOST_EVENTS,
    (event) => tags.every((tag) => event.tags?.includes(tag)),
  );
  return { response: { status: "success", events, event_types: eventTypes, total_results: events.length } };
}

const entityOf = (query: URLSearchParams) => (query.has("entity_id") ? [query.get("entity_id")] : undefined);

serve(paths.eventsList, ({ params, query, user }) =>
  listEvents(visible(user, params.client_id, entityOf(query)), query),
);

serve(paths.vendorEventsList, ({ params, query, user }) => {
  const client = params.client_id === "all" ? params.vendor_id : params.client_id;
  return listEvents(visible(user, Number(client) || user.client_id, entityOf(query)), query);
});

serve(paths.faultsList, ({ params, query, user }) => {
  const thing = query.get("thing_id");
  const assets = visible(user, params.client_id, thing ? [thing] : undefined);
  if (!assets) return { response: refused };
  const faults = faultsOf(assets, Number(query.get("from_time")), Number(query.get("upto_time")) || now());
  return {
    response: {
      status: "success",
      data: { faults: faults.slice(0, Number(query.get("results_per_page")) || Infinity) },
    },
  };
});

serve(paths.missionList, ({ body, user }) => {
  const query = body as unknown as MissionQuery;
  const assets = visible(user, query.client_id, query.thing_list?.length ? query.thing_list : undefined);
  if (!assets) return { response: { Status: "Failure" } };
  const [from, upto] = [query.StartAfter, query.StartBefore].map((text) => Date.parse(text) / 1000) as [
    number,
    number,
  ];
  const runs = newestRuns(assets, from, upto, query.ResultsPerPage || 50);
  const missions = runs.map(({ asset, run }) => missionOf(asset, run, query.GetDetails ?? false));
  return {
    response: { Status: "Success", Missions: query.OrderBy === "asc" ? missions.toReversed() : missions },
  };
});
