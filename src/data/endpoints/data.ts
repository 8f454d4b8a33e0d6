import { pick } from "es-toolkit";
import type { ClientApplication, Id } from "../requests/endpoint";
import * as paths from "../paths/data";
import type { MissionQuery, SiteDataQuery, ThingDataQuery } from "../records";
import { queryOf, send } from "../requests/send";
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
  query: ThingDataQuery,
  client_id: Id,
  application_id: Id,
  rental = false,
) =>
  send(
    paths.thingsData,
    { client_id, application_id },
    { body: pick(query, [...dataWindow, "things"]), rental },
  ).then((reply) => wholeRows(reply, "thing_id", query.things));

export const getSitesParameterData = (
  query: SiteDataQuery,
  client_id: Id,
  application_id: Id,
  rental = false,
) =>
  send(
    paths.sitesData,
    { client_id, application_id },
    { body: pick(query, [...dataWindow, "sites"]), rental },
  ).then((reply) => wholeRows(reply, "site_id", query.sites));

export const getEventsList = (of: ClientApplication, query: string) => send(paths.eventsList, of, { query });

/** Client and application are ids or "all"; vendor 0 stands for none. */
export const getVendorEventsList = (of: ClientApplication & { vendor_id: Id }, query: string) =>
  send(paths.vendorEventsList, of, { query });

/** The faults of one thing, or of all when no thing is named. */
export const getFaultsList = (of: ClientApplication & { thing_id?: Id }, query: string) =>
  send(paths.faultsList, of, {
    query: query + (of.thing_id ? `&thing_id=${encodeURIComponent(of.thing_id)}` : ""),
  });

export const getMissionList = (body: MissionQuery, query = "") =>
  send(paths.missionList, {}, { body, query });

export const getTripsList = (of: ClientApplication, query: string) =>
  send(paths.tripsList, of, { query }).then(wholeTrips);

export const getDataAvailabilityList = (
  client_id: Id,
  body: { thing_ids: Id[] | "*"; from_time: number; upto_time: number },
  query: string,
) => send(paths.dataAvailabilityList, { client_id }, { body, query }).then(withoutNulls);

export const getThingDataAvailability = (
  client_id: Id,
  application_id: Id,
  thing_id: Id,
  from_time: number,
  upto_time: number,
  rental = false,
) =>
  send(
    paths.thingDataAvailability,
    { client_id, application_id, thing_id },
    { query: queryOf({ from_time, upto_time }), rental },
  );

export const getThingDebugData = (
  client_id: Id,
  application_id: Id,
  thing_id: Id,
  from_time: number,
  upto_time: number,
  debug_type = "all",
  page_no: number,
  results_per_page: number,
  filter_type: string,
  rental = false,
) =>
  send(
    paths.thingDebugData,
    { client_id, application_id, thing_id },
    { query: queryOf({ from_time, upto_time, page_no, results_per_page, debug_type, filter_type }), rental },
  );
