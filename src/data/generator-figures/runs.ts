import { maxBy } from "es-toolkit";
import { listOf, numberOf } from "../lenient";
import type { Mission, Thing, TimeFormat } from "../records";
import { formatTimeByPreference, readIsoTime, startOf } from "../time";
import { parameterOf } from "./fuel";

const sumOf = (run: Mission, key: string) => numberOf(run.Details?.aggregate_data?.[key]?.sum) || 0;

/** Seconds that a machine has run in its life, as the things list tells; by its own counter where it has one. */
export function lifetimeSecondsOf(thing: Thing | undefined): number {
  const counted = numberOf(parameterOf(thing, "rnhr")?.value);
  // 4.1 hours times 3600 fall just short of a whole second.
  if (counted > 0) return Math.round(counted * 3600);
  return parameterOf(thing, "calculated_runhour")?.aggregated_value?.lifetime?.sum ?? 0;
}

/** Some controllers count energy themselves, for the others the platform adds it up. */
export const energyKeyOf = (thing: Thing | undefined) =>
  parameterOf(thing, "calculated_energy") ? "calculated_energy" : "enrg";

/** Its own, as another machine of the fleet may count in another unit. */
export const energyUnitOf = (thing: Thing): string =>
  parameterOf(thing, "enrg")?.unit || parameterOf(thing, "calculated_energy")?.unit || "kWh";

/** The newest run of a thing that has ended. */
export function lastRunOf(missions: readonly Mission[], thing_id: number): Mission | undefined {
  const ended = missions.filter(
    ({ Devices, EndDate }) => EndDate !== "NA" && listOf(Devices).some((id) => Number(id) === thing_id),
  );
  // One without a start is only the last where there is no other.
  return maxBy(ended, ({ StartDate }) => readIsoTime(StartDate) || 0);
}

const ENOUGH_RUNNING = 86_400;
const TOO_LITTLE_RUNNING = 3600;

/**
 * Seconds that the fuel in the tank will last at the rate of the newest runs, which come first.
 * Nobody can tell of unknown litres. Runs without run time or fuel don't count, unless the page counts every run.
 */
export function estimatedSecondsOf(
  missions: readonly Mission[],
  litres: number | undefined,
  countsEveryRun = false,
): number | undefined {
  if (litres === undefined) return undefined;
  let seconds = 0;
  let fuel = 0;
  for (const run of missions) {
    const [running, used] = [sumOf(run, "calculated_runhour"), sumOf(run, "fuel_consumption")];
    if (!countsEveryRun && !(running > 0 && used > 0)) continue;
    seconds += running;
    fuel += used;
    if (seconds > ENOUGH_RUNNING) break;
  }
  return seconds > TOO_LITTLE_RUNNING && fuel > 0 ? (seconds * litres) / fuel : undefined;
}

export interface RunFigures {
  seconds: number;
  fuel?: number;
  energy?: number;
  /** Mean load in per cent. */
  load?: number;
  /** Mean engine speed. */
  rpm?: number;
}

/** What a run amounted to. Which energy counts, and whether there is a load, depends on the thing. */
export function runFiguresOf(run: Mission | undefined, thing: Thing | undefined): RunFigures {
  const values = run?.Details?.aggregate_data;
  return {
    seconds: values?.["calculated_runhour"]?.sum ?? 0,
    fuel: values?.["fuel_consumption"]?.sum,
    energy: values?.[energyKeyOf(thing)]?.sum,
    load: parameterOf(thing, "load_percentage") && values?.["load_percentage"]?.avg,
    rpm: values?.["rpm"]?.avg,
  };
}

export interface PeriodOptions {
  /** Without it times are written in 24 hours. */
  time_format?: TimeFormat;
  pattern?: string;
  /** Leaves the end's date out even when the run ended on another day. */
  onlyEndTime?: boolean;
}

/** When a run started and ended; the end's date only when it is another day's. */
export function runPeriodText(
  run: Mission,
  { time_format, pattern = "DD MMM YYYY, HH:mm", onlyEndTime = false }: PeriodOptions = {},
): string {
  const [start, end] = [readIsoTime(run.StartDate), readIsoTime(run.EndDate)];
  const endPattern = onlyEndTime || startOf("day", start) === startOf("day", end) ? "HH:mm" : pattern;
  const text = (at: number, by: string) => formatTimeByPreference(time_format, at, by);
  return `${text(start, pattern)} to ${text(end, endPattern)}`;
}
