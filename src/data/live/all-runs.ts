import { chunk } from "es-toolkit";
import { getMissionList } from "../endpoints/data";
import { listOf } from "../lenient";
import type { Mission } from "../records";
import type { ClientApplication } from "../requests/endpoint";
import { replyOf } from "../requests/outcome";
import type { QueryValues } from "../requests/send";
import { readIsoTime, type TimeRange, toIsoTime } from "../time";

const RUNS_IN_A_REPLY = 1000;
/** As many requests as a phone sends side by side. */
const AT_ONCE = 6;

interface StartedRun {
  run: Mission;
  start: number;
}

async function newestRuns(
  ids: ClientApplication,
  things: number[],
  [from, upto]: TimeRange,
  query?: QueryValues,
): Promise<StartedRun[]> {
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
  const runs = listOf((await replyOf(request)).Missions);
  return runs.map((run) => ({ run, start: readIsoTime(run.StartDate) }));
}

/**
 * All runs that began in the period, however many, newest first. Rejects when a part of them can't be had.
 * What a first reply can't hold is asked for by groups of machines, side by side: a large fleet has many replies.
 */
export async function getAllRuns(
  ids: ClientApplication,
  things: number[],
  [from, upto]: TimeRange,
  query?: QueryValues,
): Promise<Mission[]> {
  let isOver = false;

  async function runsBefore(before: number, some: number[]): Promise<StartedRun[]> {
    // After a failure nobody reads what the other groups still bring.
    if (isOver || some.length === 0) return [];
    const newest = await newestRuns(ids, some, [from, before], query);
    if (newest.length < RUNS_IN_A_REPLY) return newest;
    // A second later, since more runs may have begun in that of the oldest: after a power cut, many do.
    const next = Math.min(...newest.map(({ start }) => start)) + 1;
    const isStuck = !(next < before);
    if (isStuck && some.length < 2) throw new Error("The platform sends the same runs again and again.");
    const groups = some === things ? AT_ONCE : isStuck ? 2 : 1;
    const older = await Promise.all(
      chunk(some, Math.ceil(some.length / groups)).map((group) => runsBefore(isStuck ? before : next, group)),
    );
    return [newest, ...older].flat();
  }

  try {
    const found = await runsBefore(upto, things);
    const byId = new Map(found.map((started) => [started.run.Id, started]));
    return [...byId.values()].sort((one, other) => other.start - one.start).map(({ run }) => run);
  } finally {
    isOver = true;
  }
}
