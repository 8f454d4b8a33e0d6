import { getThingFaultRows } from "../faults";
import type { Fault, Thing, TimeFormat } from "../records";
import { formatTimeByPreference } from "../time";

export interface LastFault {
  name: string;
  time: string;
  duration: string;
}

/** Stands for the duration of a fault that has not ended. */
export const ONGOING = "(Ongoing)";

/** The newest fault of a thing; three empty texts without one. */
export function lastFaultOf(
  thing: Thing | undefined,
  faults: { faults?: Fault[] } | undefined,
  time_format?: TimeFormat,
): LastFault {
  const [row] = getThingFaultRows(thing, faults);
  if (!row) return { name: "", time: "", duration: "" };
  const time = row.date_time_unix
    ? formatTimeByPreference(time_format, row.date_time_unix, "DD MMM YYYY, HH:mm")
    : row.date_time;
  return { name: row.name, time, duration: row.duration ? `(${row.duration})` : ONGOING };
}
