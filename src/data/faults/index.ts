import { listOf, numberOf } from "../lenient";
import type { Fault, LatestDataRecord, Thing, ThingParameter } from "../records";
import { formatDuration, minuteText } from "../time";

/** A fault period as tables show it. */
export interface FaultRow {
  date_time_unix: number;
  date_time: string;
  /** Ends in "*" while the fault goes on. */
  fault_name: string;
  /** Seconds, 0 while the fault goes on. */
  total_fault_time: number;
  duration: string;
  key: string;
  name: string;
}

const faultParametersOf = (thing: Thing | null | undefined) =>
  listOf(thing?.parameters).filter((parameter) => parameter.type === "fault");

function rowOf(fault: Fault, { key, name }: ThingParameter): FaultRow {
  const start = numberOf(fault.start_time) || 0;
  const end = numberOf(fault.end_time) || 0;
  // Without a known start the time since 1970 would be shown.
  const total = start > 0 && end > 0 ? end - start : 0;
  return {
    date_time_unix: start,
    date_time: minuteText(start),
    fault_name: end > 0 ? name : `${name}*`,
    total_fault_time: total,
    duration: total > 0 ? formatDuration(total) : "",
    key,
    name,
  };
}

/** The fault periods of one thing, newest first; those of parameters that it lacks are left out. */
export function getThingFaultRows(
  thing: Thing | null | undefined,
  faults_data: { faults?: Fault[] } | null | undefined,
): FaultRow[] {
  const parameters = faultParametersOf(thing);
  return listOf(faults_data?.faults)
    .filter((fault) => fault.thing_id === thing?.id)
    .flatMap((fault) => {
      const parameter = parameters.find(({ key }) => key === fault.fault);
      return parameter ? rowOf(fault, parameter) : [];
    })
    .sort((one, other) => other.date_time_unix - one.date_time_unix);
}

/** The faults that a thing has right now. */
export const getActiveFaults = (
  thing: Thing | null | undefined,
  latest: LatestDataRecord | null | undefined,
): Pick<ThingParameter, "key" | "name">[] =>
  faultParametersOf(thing)
    .filter(({ key }) => Math.trunc(numberOf(latest?.data?.[key])) === 1)
    .map(({ key, name }) => ({ key, name }));
