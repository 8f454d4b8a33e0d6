import { mapAsync } from "es-toolkit";
import type { ClientApplication, Id } from "../endpoint";
import { getEventsList, getFaultsList, getMissionList, getThingsParameterData } from "../endpoints/data";
import { listOf } from "../lenient";
import {
  AggregationPeriod,
  type Event,
  type EventType,
  type Fault,
  type Mission,
  type ParameterAttribute,
  type ThingDataQuery,
  type ThingDataRow,
} from "../records";
import { lastDays, toIsoTime, type TimeRange } from "../time";

/*
 * What live pages ask for besides their things. Each gives the part of the reply that pages use,
 * or nothing when the platform refused; a request that fails on the network rejects.
 */

export async function getEvents(
  ids: ClientApplication,
  [from, upto]: TimeRange,
  thing_id?: Id,
): Promise<{ events: Event[]; event_types: EventType[] } | undefined> {
  const ofThing = thing_id ? `&entity_type=thing&entity_id=${thing_id}` : "";
  const query = `?get_details=true&generated_after=${from}&generated_before=${upto}${ofThing}`;
  const { response } = await getEventsList(ids, query);
  if (response?.status !== "success") return undefined;
  return { events: listOf(response.events), event_types: listOf(response.event_types) };
}

const MISSION_DAYS = 1825;

/** The last 50 runs of a thing, newest first; none when the platform refused. */
export async function fetchMissionList(
  { client_id, application_id }: ClientApplication,
  thing_id: number,
  [from, upto]: TimeRange = lastDays(MISSION_DAYS),
): Promise<Mission[]> {
  const { response } = await getMissionList({
    OrderBy: "desc",
    client_id,
    application_id,
    StartAfter: toIsoTime(from),
    StartBefore: toIsoTime(upto),
    ResultsPerPage: 50,
    task_type: 1,
    thing_list: [thing_id],
    GetDetails: true,
    get_counts: false,
    get_summary: false,
    get_trends: false,
  });
  return listOf(response?.Missions);
}

export interface Faults {
  faults?: Fault[];
}

/** The newest fault of a thing, in the form that fault rows are made of. */
export async function getfaultApi(
  ids: ClientApplication,
  thing_id: Id,
  [from, upto]: TimeRange = lastDays(30),
): Promise<Faults | undefined> {
  const query = `?from_time=${from}&upto_time=${upto}&results_per_page=1`;
  const { response } = await getFaultsList({ ...ids, thing_id }, query);
  return response?.status === "success" ? (response.data ?? {}) : undefined;
}

/** As many requests as a phone sends side by side. */
const AT_ONCE = 6;

/** The newest fault of every thing; one whose request fails has none. */
export async function getTotalFault(
  ids: ClientApplication,
  thing_ids: readonly Id[],
  range?: TimeRange,
): Promise<{ faults: Fault[] }> {
  const ask = (thing_id: Id) => getfaultApi(ids, thing_id, range).catch(() => undefined);
  const replies = await mapAsync(thing_ids, ask, { concurrency: AT_ONCE });
  return { faults: replies.flatMap((reply) => listOf(reply?.faults)) };
}

/** Readings of things, or what these came to by the hour or day. */
export async function getThingRows(
  { client_id, application_id }: ClientApplication,
  things: number[],
  [from_time, upto_time]: TimeRange,
  aggregation_period: AggregationPeriod,
  parameters: string[],
  parameter_attributes: ParameterAttribute[] = [],
): Promise<ThingDataRow[] | undefined> {
  if (things.length === 0) return [];
  const query: ThingDataQuery = {
    data_type: aggregation_period ? "aggregate" : "raw",
    aggregation_period,
    parameters,
    parameter_attributes,
    things,
    from_time,
    upto_time,
  };
  const reply = await getThingsParameterData(query, client_id, application_id);
  return reply.status === "success" ? (reply.data ?? []) : undefined;
}

/** What the trend tiles add up. */
export const dailyKeys = ["calculated_runhour", "enrg", "calculated_energy", "fuel_consumption"];

export const getThingDailyAggrData = (ids: ClientApplication, things: number[], range: TimeRange) =>
  getThingRows(ids, things, range, AggregationPeriod.day, dailyKeys, ["sum"]);
