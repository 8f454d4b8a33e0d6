import { minBy } from "es-toolkit";
import { getEventsList } from "../endpoints/data";
import { listOf } from "../lenient";
import type { Event } from "../records";
import type { ClientApplication } from "../requests/endpoint";
import { replyOf } from "../requests/outcome";
import type { QueryValues } from "../requests/send";
import type { TimeRange } from "../time";

/** What the platform gives at once: the newest of a period. */
const EVENTS_IN_A_REPLY = 5000;

/** All events of the period, however many, newest first. Rejects when a part of them can't be had. */
export async function getAllEvents(
  ids: ClientApplication,
  [from, upto]: TimeRange,
  query?: QueryValues,
): Promise<Event[]> {
  const asked = { ...query, generated_after: from, generated_before: upto, get_details: true };
  const newest = listOf((await replyOf(getEventsList(ids, asked))).events);
  if (newest.length < EVENTS_IN_A_REPLY) return newest;
  // The second of the oldest is asked for again, as more may have happened in it.
  const next = Math.min(minBy(newest, ({ generated_at }) => generated_at)!.generated_at + 1, upto - 1);
  if (!(next > from)) return newest;
  const older = await getAllEvents(ids, [from, next], query);
  return [
    ...newest.filter(({ generated_at }) => generated_at >= next),
    ...older.filter(({ generated_at }) => generated_at < next),
  ];
}
