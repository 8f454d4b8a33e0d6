import { uniqBy } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getTripsList } from "@/data/endpoints/data";
import { listOf } from "@/data/lenient";
import type { Mission } from "@/data/records";
import { replyIn, replyOf, settled, uncheckedReplyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import type { TimeRange } from "@/data/time";
import type { TripFilter } from "../filters/filter";
import { isTestDrive } from "../viewer";
import { type Paging, tripsQueryOf } from "./query";
import type { TripsReply } from "./tags";

const TRIPS_IN_A_REPLY = 1000;

/** One page of trips. Rejects when it is refused or fails. */
export async function fetchTripsData(
  page: PageProps,
  filter: TripFilter,
  paging: Paging,
  withSummary: boolean,
): Promise<TripsReply> {
  const { client_id, application_id } = page;
  const query = tripsQueryOf(filter, paging, { application_id, isTestDrive: isTestDrive(page) }, withSummary);
  const request = getTripsList({ client_id, application_id }, query);
  const { response } = await uncheckedReplyOf(request);
  // This service need not say that it succeeded.
  const isPlainList = Array.isArray(response?.Missions) && response.Status === undefined;
  return isPlainList ? response : replyOf(request);
}

/**
 * Of the newest trips first, the page with one that began then. It is the first where trips can't be counted, or where
 * the days have left that one behind; and never one after the last, also for a trip that is gone.
 */
export async function pageOfTrip(
  page: PageProps,
  filter: TripFilter,
  began: number,
  pageSize: number,
): Promise<number> {
  if (began < filter.range[0]) return 1;
  const range: TimeRange = [began - 1, filter.range[1]];
  const counted = await settled(fetchTripsData(page, { ...filter, range }, { page: 1, pageSize: 1 }, false));
  return Math.ceil((replyIn(counted)?.total_mission_count || 1) / pageSize);
}

/** All pages as one reply, or none: a file that lacks trips would pass for the whole. */
export async function fetchAllTripsData(
  fetchPage: (paging: Paging, withSummary: boolean) => Promise<TripsReply>,
): Promise<TripsReply> {
  const ask = (page: number) => fetchPage({ page, pageSize: TRIPS_IN_A_REPLY }, page === 1);
  const first = await ask(1);
  const trips: Mission[] = listOf(first.Missions);
  let total = first.total_mission_count ?? 0;
  for (let page = 2; trips.length < total; page++) {
    // Each reply says whether there is another.
    // oxlint-disable-next-line no-await-in-loop
    const reply = await ask(page);
    const more = listOf(reply.Missions);
    total = reply.total_mission_count ?? total;
    trips.push(...more);
    if (more.length === 0 && trips.length < total) {
      throw new RequestFailure("failed", "Some of the trips could not be loaded.");
    }
  }
  // A trip that begins meanwhile pushes the last of one page onto the next.
  const Missions = uniqBy(trips, ({ Id }) => Id);
  return { ...first, Missions, total_mission_count: Missions.length };
}
