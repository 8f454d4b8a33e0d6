import { pick } from "es-toolkit";
import type { ClientApplication, ClientThing, Id, Ids, TimeWindow } from "../requests/endpoint";
import * as paths from "../paths/data";
import type { MissionQuery, SiteDataQuery, ThingDataQuery } from "../records";
import { type QueryValues, send, unread } from "../requests/send";
import { wholeRows } from "../records/whole";
import { wholeTrips, withoutNulls } from "../records/whole-lists";

const dataWindow = [
  "data_type",
  "aggregation_period",
  "parameters",
  "parameter_attributes",
  "from_time",
  "upto_time",
] as const;

export const getThingsParameterData = (
  ids: ClientApplication,
  asked: ThingDataQuery,
  { rental }: { rental?: boolean } = {},
) =>
  send(paths.thingsData, ids, { body: pick(asked, [...dataWindow, "things"]), rental }).then(
    unread((reply) => wholeRows(reply, "thing_id", asked.things)),
  );

export const getSitesParameterData = (
  ids: ClientApplication,
  asked: SiteDataQuery,
  { rental }: { rental?: boolean } = {},
) =>
  send(paths.sitesData, ids, { body: pick(asked, [...dataWindow, "sites"]), rental }).then(
    unread((reply) => wholeRows(reply, "site_id", asked.sites)),
  );

export const getEventsList = (ids: ClientApplication, query: QueryValues) =>
  send(paths.eventsList, ids, { query }).then(unread(withoutNulls));

/** Client and application are ids or "all"; vendor 0 stands for none. */
export const getVendorEventsList = (ids: ClientApplication & Ids<"vendor_id">, query: QueryValues) =>
  send(paths.vendorEventsList, ids, { query }).then(unread(withoutNulls));

/** The faults of one thing, or of all when no thing is named. */
export const getFaultsList = (
  ids: ClientApplication,
  {
    from_time,
    upto_time,
    results_per_page,
    thing_id,
  }: TimeWindow & { results_per_page: number; thing_id?: Id },
) => send(paths.faultsList, ids, { query: { from_time, upto_time, results_per_page, thing_id } });

export const getMissionList = (body: MissionQuery, query?: QueryValues) =>
  send(paths.missionList, {}, { body, query });

export const getTripsList = (ids: ClientApplication, query: QueryValues) =>
  send(paths.tripsList, ids, { query }).then(unread(wholeTrips));

export const getDataAvailabilityList = (
  client_id: Id,
  body: TimeWindow & { thing_ids: Id[] | "*" },
  query: QueryValues,
) => send(paths.dataAvailabilityList, { client_id }, { body, query }).then(unread(withoutNulls));

export const getThingDataAvailability = (
  ids: ClientThing,
  { from_time, upto_time, rental }: TimeWindow & { rental?: boolean },
) => send(paths.thingDataAvailability, ids, { query: { from_time, upto_time }, rental });

/** What a thing or a device has sent, a page at a time. */
export interface DebugQuery extends TimeWindow {
  page_no: number;
  results_per_page: number;
  debug_type: string;
  filter_type: string;
  rental?: boolean;
}

export const getThingDebugData = (ids: ClientThing, { rental, ...query }: DebugQuery) =>
  send(paths.thingDebugData, ids, { query, rental });
