/*
 * Answers two event lists through one shared routine. Each address first settles which assets the
 * user may see, and the vendor's list narrows them by application. listEvents then reads the time
 * window, tags and page from the query and gathers the newest matches. When a full page suggests
 * that there are more, countOf works out a total, by sampling if the fleet is large.
 */
import * as paths from "@/data/paths/data";
import type { Event, EventsReply } from "@/data/records";
import { refused, serve } from "../serve";
import type { Asset } from "../world/asset";
import { DAY } from "../world/calendar";
import { now } from "../world/clock";
import { eventTypes, newestEvents } from "../world/events";
import { visibleAssets } from "./visible";

/** A fleet of thousands has hundreds of thousands of events; everybody else gets all that there are. */
const mostEventsOf = (assets: Asset[]) => (assets.length > 200 ? 5000 : Infinity);

const SAMPLE = 25;

/** Of a great fleet, a few things stand for all. */
function countOf(assets: Asset[], newest: (assets: Asset[], count: number) => Event[]): number {
  const most = mostEventsOf(assets);
  if (most === Infinity) return newest(assets, most).length;
  // Only fleets of more than 200 get here, so step is at least 8 and never 0. With 1000 assets
  // step is 40: every 40th asset is kept, at most 125 events are fetched, and 50 found count as
  // 2000.
  const step = Math.floor(assets.length / SAMPLE);
  const sample = assets.filter((_asset, place) => place % step === 0);
  return Math.min(most, newest(sample, Math.ceil(most / step)).length * step);
}

function listEvents(assets: Asset[] | undefined, query: URLSearchParams): EventsReply {
  if (!assets) return { response: refused };
  const from = Number(query.get("generated_after")) || now() - 30 * DAY;
  const upto = Number(query.get("generated_before")) || now() + 1;
  const tags = query.getAll("tag");
  const isAsked = (event: Event) => tags.length === 0 || tags.some((tag) => event.tags?.includes(tag));
  const newest = (some: Asset[], count: number) => newestEvents(some, from, upto, count, isAsked);

  const size = Number(query.get("results_per_page")) || mostEventsOf(assets);
  const page = Math.max(Number(query.get("page_no")), 1);
  // There is no offset to ask for, so page 3 of 20 fetches up to 60 events and the slice below
  // drops the first 40.
  const found = newest(assets, page * size);
  // A page that is not filled is the last one, and then found.length is already the exact total.
  const mayBeMore = found.length === page * size && query.has("page_no") && !query.has("exclude_count");
  return {
    response: {
      status: "success",
      events: page === 1 ? found : found.slice((page - 1) * size),
      event_types: eventTypes,
      total_results: mayBeMore ? Math.max(found.length, countOf(assets, newest)) : found.length,
    },
  };
}

const entityOf = (query: URLSearchParams) => (query.has("entity_id") ? [query.get("entity_id")] : undefined);

serve(paths.eventsList, ({ params, query, user }) =>
  listEvents(visibleAssets(user, params.client_id, entityOf(query)), query),
);

serve(paths.vendorEventsList, ({ params, query, user }) => {
  const { client_id, vendor_id, application_id } = params;
  const client = client_id === "all" ? vendor_id : client_id;
  const assets = visibleAssets(user, Number(client) || user.client_id, entityOf(query));
  const isAsked = ({ customer }: Asset) =>
    application_id === "all" || customer.application_id === Number(application_id);
  return listEvents(assets?.filter(isAsked), query);
});
