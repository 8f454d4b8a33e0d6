import { groupBy } from "es-toolkit";
import { type Day, isOfDay, Values } from "@/data/days";
import { DASH } from "@/data/days/texts";
import { listOf } from "@/data/lenient";
import type { Mission, TimeFormat } from "@/data/records";
import { formatTime, formatTimeByPreference, readIsoTime, type TimeRange } from "@/data/time";
import type { FileLayout } from "../framework/file-blocks";

/** A run of a machine, or a trip of a vehicle. */
export interface Run {
  mission: Mission;
  start: number;
  /** Missing while it goes on, like `endDate`. */
  end?: number;
  /** On the user's clock, "DD MMM YYYY". A `Day` may have begun at another midnight: see `runsOfDay`. */
  date: string;
  endDate?: string;
  values: Values;
}

const dateOf = (at: number) => formatTime(at, "DD MMM YYYY");

function runOf(mission: Mission): Run {
  const start = readIsoTime(mission.StartDate);
  const end = readIsoTime(mission.EndDate) || undefined;
  const endDate = end === undefined ? undefined : dateOf(end);
  const values = new Values(mission.Details?.aggregate_data);
  return { mission, start, end, date: dateOf(start), endDate, values };
}

/** Sorts the missions once; the answer gives the runs of one thing, newest first. */
export function runsOfThings(missions: readonly Mission[]): (thing_id: number) => Run[] {
  const byThing = new Map<number, Mission[]>();
  for (const mission of missions) {
    for (const device of listOf(mission.Devices)) {
      const known = byThing.get(Number(device));
      if (known) known.push(mission);
      else byThing.set(Number(device), [mission]);
    }
  }
  return (thing_id) => (byThing.get(thing_id) ?? []).map(runOf).sort((one, other) => other.start - one.start);
}

export const hasEnded = (run: Run) => run.end !== undefined;

const endsOnAnotherDay = (run: Run) => hasEnded(run) && run.endDate !== run.date;

export const onTime = (run: Run, time_format?: TimeFormat) =>
  formatTimeByPreference(time_format, run.start, "HH:mm");

/** The time of day alone. */
export const endTime = (run: Run, time_format?: TimeFormat) =>
  hasEnded(run) ? formatTimeByPreference(time_format, run.end, "HH:mm") : DASH;

/** With the date in brackets where that is another than the start's. */
export const offTime = (run: Run, time_format?: TimeFormat) =>
  endTime(run, time_format) + (endsOnAnotherDay(run) ? ` (${run.endDate})` : "");

export type NumberedRun = Run & { number: number };

/** Runs come newest first, and the oldest is number 1. */
export const numberedOverPeriod = (runs: readonly Run[]): NumberedRun[] =>
  runs.map((run, place) => ({ ...run, number: runs.length - place }));

/** The runs that have ended; the first of every date is number 1. */
export const numberedPerDay = (runs: readonly Run[]): NumberedRun[] =>
  Object.values(groupBy(runs.filter(hasEnded), (run) => run.date)).flatMap(numberedOverPeriod);

/* For a user in another zone than the customer's, the days that reports show began at another midnight. */

/** The runs that have ended and began on the day. */
export const runsOfDay = (runs: readonly Run[], day: Day) =>
  runs.filter((run) => hasEnded(run) && isOfDay(run.start, day));

/** How many runs a day had: with a star when one of them went on into another day. */
export function runCountOf(runs: readonly Run[], day: Day): number | string {
  const ofDay = runsOfDay(runs, day);
  return ofDay.some(({ end }) => end! >= day.ended) ? `${ofDay.length} *` : ofDay.length;
}

/** The runs of all days in the period, also one that goes on. */
export function runsOfPeriod(runs: readonly Run[], [from, upto]: TimeRange, [day]: readonly Day[]) {
  const later = day ? day.began - day.day : 0;
  return runs.filter(({ start }) => start >= from + later && start <= upto + later);
}

/** What the star means, for a table in which a count has one. */
export const starNoteOf = (counts: readonly unknown[]) =>
  counts.some((count) => typeof count === "string" && count.endsWith("*"))
    ? "Note: * One or more trips are spanning over more than one date"
    : undefined;

export const NO_TRIPS = "No Trip Data Found";

/** The file of a report that lists runs or trips. */
export const runFileLayout: FileLayout = {
  assetSize: 13,
  detailHeading: "Detailed View",
  withoutRows: { text: NO_TRIPS },
};
