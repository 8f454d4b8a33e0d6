import { getMissionList } from "../endpoints/data";
import { listOf } from "../lenient";
import type { Mission } from "../records";
import type { ClientApplication } from "../requests/endpoint";
import { replyOf } from "../requests/outcome";
import type { QueryValues } from "../requests/send";
import { readIsoTime, type TimeRange, toIsoTime } from "../time";

const RUNS_IN_A_REPLY = 1000;

async function newestRuns(
  ids: ClientApplication,
  things: number[],
  [from, upto]: TimeRange,
  query?: QueryValues,
) {
  const request = getMissionList(
    {
      ...ids,
      OrderBy: "desc",
      StartAfter: toIsoTime(from),
      StartBefore: toIsoTime(upto),
      ResultsPerPage: RUNS_IN_A_REPLY,
      task_type: 1,
      thing_list: things,
      GetDetails: true,
      get_counts: false,
      get_summary: false,
      get_trends: false,
    },
    query,
  );
  return listOf((await replyOf(request)).Missions);
}

/** All runs that began in the period, however many, newest first. Rejects when a part of them can't be had. */
export async function getAllRuns(
  ids: ClientApplication,
  things: number[],
  [from, upto]: TimeRange,
  query?: QueryValues,
): Promise<Mission[]> {
  const runs = new Map<number, Mission>();
  let before = upto;
  while (things.length > 0) {
    // Each request starts where the last one ended.
    // oxlint-disable-next-line no-await-in-loop
    const page = await newestRuns(ids, things, [from, before], query);
    for (const run of page) runs.set(run.Id, run);
    if (page.length < RUNS_IN_A_REPLY) break;
    // A second later, since more runs may have begun in that of the oldest: after a power cut, many do.
    const next = Math.min(...page.map(({ StartDate }) => readIsoTime(StartDate))) + 1;
    if (!(next < before)) return runsOfHalves(ids, things, [from, upto], query);
    before = next;
  }
  return [...runs.values()];
}

/** For more runs within one second than a reply holds. */
async function runsOfHalves(ids: ClientApplication, things: number[], range: TimeRange, query?: QueryValues) {
  if (things.length < 2) throw new Error("The platform sends the same runs again and again.");
  const half = Math.ceil(things.length / 2);
  const halves = [things.slice(0, half), things.slice(half)];
  const runs = await Promise.all(halves.map((some) => getAllRuns(ids, some, range, query)));
  return [...new Map(runs.flat().map((run) => [run.Id, run])).values()];
}
