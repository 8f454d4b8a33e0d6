import type { Value } from "./asset";
import { HOUR } from "./calendar";
import type { FaultHistory, FaultKind } from "./faults";
import type { Journey } from "./journey";
import { round } from "./noise";
import { readingsOf, type Machine, type Reading } from "./readings";
import type { Schedule } from "./schedule";
import type { Tank } from "./tank";

export interface Running extends Machine {
  schedule: Schedule;
}
export interface Fuelled extends Running {
  tank: Tank;
  /** Litres of a span. */
  burnt(from: number, upto: number): number;
}
export interface Fallible extends Machine {
  faults: FaultHistory;
}

export function runReadings<Kind extends Running>(): Reading<Kind>[] {
  const { reading, counter, summed } = readingsOf<Kind>();
  return [
    reading("mc_st", "Machine Status", "", ({ run }) => (run ? 1 : 0), { allowed_visualizations: ["raw"] }),
    counter("rnhr", "Runhour", "Hrs", (machine, from, upto) => machine.schedule.ran(from, upto) / HOUR),
    summed("calculated_runhour", "Runhour", "Hrs", (machine, from, upto) => machine.schedule.ran(from, upto)),
  ];
}

const levelOf = ({ machine, time }: { machine: { tank: Tank }; time: number }): Value =>
  round((machine.tank.level(time) / machine.tank.capacity) * 100);

export function fuelReadings<Kind extends Fuelled>(): Reading<Kind>[] {
  const { reading, summed } = readingsOf<Kind>();
  return [
    reading("fuel", "Fuel Level", "%", levelOf),
    reading("fuel_raw", "Fuel Level (Sensor)", "%", levelOf),
    reading("fuel_litre", "Fuel", "L", ({ machine, time }) => round(machine.tank.level(time))),
    summed("fuel_consumption", "Fuel Consumption", "L", (machine, from, upto) => machine.burnt(from, upto)),
    summed("fuel_filled", "Fuel Filled", "L", (machine, from, upto) => machine.tank.filled(from, upto)),
    summed("fuel_theft", "Fuel Drained", "L", (machine, from, upto) => machine.tank.stolen(from, upto)),
  ];
}

/** Some machines are carried about; all others stay at their place. */
export interface Movable extends Machine {
  journey?: Pick<Journey, "at" | "movingSince">;
}

export function positionReadings<Kind extends Movable>(): Reading<Kind>[] {
  const { state } = readingsOf<Kind>();
  const at = ({ machine, time }: { machine: Kind; time: number }) =>
    machine.journey?.at(time) ?? machine.place;
  return [
    state("lat", "Latitude", (moment) => round(at(moment).latitude, 6), { destination_key: "lat" }),
    state("long", "Longitude", (moment) => round(at(moment).longitude, 6), { destination_key: "long" }),
  ];
}

export function transportReadings<Kind extends Movable>(): Reading<Kind>[] {
  const { state } = readingsOf<Kind>();
  const since = ({ machine, time }: { machine: Kind; time: number }) =>
    machine.journey?.movingSince(time) ?? 0;
  return [
    state("is_moving", "Moving", (moment) => (since(moment) > 0 ? 1 : 0)),
    state("moving_start_time", "Moving Since", since),
  ];
}

export function faultReadings<Kind extends Fallible>(kinds: readonly FaultKind[]): Reading<Kind>[] {
  const { state } = readingsOf<Kind>();
  return kinds.map(({ key, name }) =>
    state(key, name, ({ machine, time }) => (machine.faults.isSet(key, time) ? 1 : 0), { type: "fault" }),
  );
}
