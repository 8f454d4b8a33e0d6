import type { Behaviour } from "./asset";
import type { Fallible, Fuelled } from "./common-readings";
import { HOUR } from "./calendar";
import type { FaultKind } from "./faults";
import { faultHappenings, lastFilled, fuelHappenings, runHappenings, serviceHappenings } from "./happenings";
import { measure, type Reading } from "./readings";

interface Work<Kind> {
  readings: readonly Reading<Kind>[];
  faults: readonly FaultKind[];
  missionKeys: readonly string[];
  /** What messages call the machine. */
  noun: string;
  /** Starts and stops so often that it is no news. */
  restless?: boolean;
}

/** How a machine behaves that runs at times, burns fuel and breaks down. */
export function workOf<Kind extends Fuelled & Fallible>(machine: Kind, work: Work<Kind>): Behaviour {
  const { schedule, tank, faults, place } = machine;
  const measured = new Set(work.readings.map((reading) => reading.key));
  const hasFuel = measured.has("fuel");
  // A machine reports only the faults that its controller watches for.
  const noticed = (from: number, upto: number) =>
    faults.between(from, upto).filter(({ key }) => measured.has(key));
  const hours = (time: number) => schedule.ran(place.commissioned, time) / HOUR;
  return {
    ...measure(machine, work.readings),
    missionKeys: work.missionKeys,
    runs: (from, upto) => schedule.between(from, upto),
    faults: noticed,
    breakDown: (key, time) => faults.cause(key, time),
    happenings: (from, upto) => [
      ...(work.restless ? [] : runHappenings(schedule.between(from, upto), from, upto, work.noun)),
      ...(hasFuel ? fuelHappenings(tank, from, upto) : []),
      ...faultHappenings(noticed(from, upto), work.faults, from, upto),
      ...serviceHappenings(hours, from, upto),
    ],
    latest: (time) => (hasFuel ? lastFilled(tank, time) : []),
  };
}
