import { memoize } from "es-toolkit";
import type { ClientApplication, Id } from "../requests/endpoint";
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
import { replyOf } from "../requests/outcome";
import {
  atCustomer,
  isOnCustomersClock,
  lastDays,
  nearestDay,
  type PlatformDay,
  toIsoTime,
  type TimeRange,
} from "../time";
import { inUserDay } from "./user-day";

/*
 * What live pages ask for besides their things. Each gives the part of the reply that pages use,
 * and rejects when the platform refused or gave no answer.
 */

/** What happened, and the types that it may be of. */
export interface EventList {
  events: Event[];
  event_types: EventType[];
}

export async function getEvents(
  ids: ClientApplication,
  [from, upto]: TimeRange,
  thing_id?: Id,
): Promise<EventList> {
  const response = await replyOf(
    getEventsList(ids, {
      get_details: true,
      generated_after: from,
      generated_before: upto,
      ...(thing_id && { entity_type: "thing", entity_id: thing_id }),
    }),
  );
  return { events: listOf(response.events), event_types: listOf(response.event_types) };
}

const MISSION_DAYS = 1825;

/** The last 50 runs of a thing, newest first. */
export async function fetchMissionList(
  { client_id, application_id }: ClientApplication,
  thing_id: number,
  [from, upto]: TimeRange = lastDays(MISSION_DAYS),
): Promise<Mission[]> {
  const request = getMissionList({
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
  return listOf((await replyOf(request)).Missions);
}

export interface Faults {
  faults?: Fault[];
}

/** The newest fault of a thing, in the form that fault rows are made of. */
export async function getfaultApi(
  ids: ClientApplication,
  thing_id: Id,
  [from, upto]: TimeRange = lastDays(30),
): Promise<Faults> {
  const query = { from_time: from, upto_time: upto, results_per_page: 1, thing_id };
  return (await replyOf(getFaultsList(ids, query))).data ?? {};
}

const HALF_A_DAY = 43_200;

/**
 * A range widened by what the platform's days of its dates may begin earlier, or end later: half a day, or
 * as much as the user's customer is away. For who has the customer's clock they are the same days.
 */
export function withPlatformDays([from, upto]: TimeRange): TimeRange {
  if (isOnCustomersClock(from) && isOnCustomersClock(upto)) return [from, upto];
  return [Math.min(from - HALF_A_DAY, atCustomer(from)), Math.max(upto + HALF_A_DAY, atCustomer(upto))];
}

/**
 * Daily rows of the platform under the days of the user. The first may begin before the user's day, and
 * what began earlier than asked for doesn't come.
 */
export async function inUserDays<Row extends { time: PlatformDay }>(
  [from, upto]: TimeRange,
  ask: (range: TimeRange) => Promise<Row[]>,
) {
  const dayOf = memoize(nearestDay);
  const [earliest] = withPlatformDays([from, upto]);
  const rows = await ask([earliest, upto]);
  return rows.map((row) => inUserDay(row, dayOf)).filter(({ time }) => time >= from && time <= upto);
}

/** Readings of things, or what these came to by the hour or day. */
export async function getThingRows(
  { client_id, application_id }: ClientApplication,
  things: number[],
  range: TimeRange,
  aggregation_period: AggregationPeriod,
  parameters: string[],
  parameter_attributes: ParameterAttribute[] = [],
): Promise<ThingDataRow[]> {
  if (things.length === 0) return [];
  const ask = async ([from_time, upto_time]: TimeRange) => {
    const query: ThingDataQuery = {
      data_type: aggregation_period ? "aggregate" : "raw",
      aggregation_period,
      parameters,
      parameter_attributes,
      things,
      from_time,
      upto_time,
    };
    return listOf((await replyOf(getThingsParameterData({ client_id, application_id }, query))).data);
  };
  return aggregation_period === AggregationPeriod.day
    ? inUserDays(range, ask)
    : (ask(range) as Promise<ThingDataRow[]>);
}

/** What the trend tiles add up. */
export const dailyKeys = ["calculated_runhour", "enrg", "calculated_energy", "fuel_consumption"];

export const getThingDailyAggrData = (ids: ClientApplication, things: number[], range: TimeRange) =>
  getThingRows(ids, things, range, AggregationPeriod.day, dailyKeys, ["sum"]);
