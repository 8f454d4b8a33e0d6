import { getThingFaultRows } from "../faults";
import type { Fault, Thing } from "../records";

export interface LastFault {
  name: string;
  time: string;
  duration: string;
}

/** Stands for the duration of a fault that has not ended. */
export const ONGOING = "(Ongoing)";

/** The newest fault of a thing; three empty texts without one. */
export function lastFaultOf(thing: Thing | undefined, faults: { faults?: Fault[] } | undefined): LastFault {
  const [row] = getThingFaultRows(thing, faults);
  if (!row) return { name: "", time: "", duration: "" };
  return { name: row.name, time: row.date_time, duration: row.duration ? `(${row.duration})` : ONGOING };
}
