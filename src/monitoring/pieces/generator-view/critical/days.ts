import { parameterOf } from "@/data/generator-figures";
import { dailyKeys, fetchMissionList, getThingRows } from "@/data/live";
import { AggregationPeriod, type Mission } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { formatDuration, type TimeRange } from "@/data/time";
import type { CardFigure } from "../../panel-card/card-data";
import { dailyFiguresOf } from "../../trends/figures";
import type { Days } from "../days";
import { runFigures } from "../run-figures";
import type { CriticalSubject } from "./graphs";
import { meanLoadOf, meanOfDays } from "./mean-load";

export interface CriticalDays extends Days {
  /** For the load alone; the rest does without them. */
  missions: Mission[] | "failed";
}

export async function loadCriticalDays(
  ids: ClientApplication,
  { thing, options }: CriticalSubject,
  range: TimeRange,
): Promise<CriticalDays> {
  const { figures, loadOf = "runs" } = options;
  const hasLoad = figures.includes("load_percentage") && parameterOf(thing, "load_percentage");
  const keys = [...dailyKeys, "load_percentage"];
  const [rows, missions] = await Promise.all([
    getThingRows(ids, [thing.id], range, AggregationPeriod.day, keys, ["sum", "avg"]),
    hasLoad && loadOf === "runs" ? fetchMissionList(ids, thing.id, range).catch(() => "failed" as const) : [],
  ]);
  return { range, rows, missions };
}

/** What the days came to. A load that could not be had is no figure. */
export function criticalFigures(
  days: CriticalDays,
  { thing, units, options }: CriticalSubject,
): CardFigure[] {
  const { range, rows, missions } = days;
  const { runSeconds, ...totals } = dailyFiguresOf(rows, [thing.id], [thing], range).totals;
  const hasFailed = missions === "failed";
  const shown = options.figures.filter((key) => key !== "load_percentage" || !hasFailed);
  const load =
    options.loadOf === "days" ? meanOfDays(rows, thing) : meanLoadOf(hasFailed ? [] : missions, thing);
  const hours = `${formatDuration(runSeconds)} ${units.hours}`;
  return runFigures(shown, { ...totals, load }, units).map((figure) =>
    figure.key === "rnhr" ? { ...figure, value: hours } : figure,
  );
}
