import type { ThingAttributes } from "@/data/records";
import type { Place } from "./asset";
import { HOUR } from "./calendar";
import { FaultHistory, type FaultKind } from "./faults";
import { planGenerator, type Duty } from "./generator-plans";
import { choose } from "./noise";
import { Schedule, type Run } from "./schedule";
import { Tank } from "./tank";

/** What the controller of a set can measure. */
export type Controller = "full" | "basic" | "mechanical" | "fuel_only";

export interface GeneratorState {
  machine: Generator;
  time: number;
  run?: Run;
  /** Share of full power. */
  load: number;
}

export const generatorMakes = [
  { value: "corvane", name: "Corvane" },
  { value: "halden", name: "Halden Power" },
  { value: "brookmere", name: "Brookmere" },
  { value: "tarrow", name: "Tarrow & Sons" },
];

const sizes = [15, 25, 40, 62.5, 82.5, 100, 125];

export const generatorFaults: readonly FaultKind[] = [
  { key: "flt_llop", name: "Fault LLOP Trip", running: true },
  { key: "flt_hwt", name: "Fault High Water Temperature", running: true },
  { key: "flt_ovr_freq", name: "Fault Generator Over-Frequency", running: true },
  { key: "flt_ovr_load", name: "Fault Generator Overload", running: true },
  { key: "flt_low_vbat", name: "Fault Low Battery Voltage" },
  { key: "flt_canopy", name: "Fault Canopy Door Open" },
  { key: "flt_start", name: "Fault Fail to Start" },
  { key: "flt_estop", name: "Fault Emergency Stop" },
];

/** One generator set: its engine, its tank and what its controller measures. */
export class Generator {
  readonly kva: number;
  readonly schedule: Schedule;
  readonly tank: Tank;
  readonly faults: FaultHistory;
  locked = false;

  constructor(
    readonly place: Place,
    readonly duty: Duty,
    readonly commissioned: number,
  ) {
    const { id, index, customer } = place;
    const zone = customer.timezone;
    this.kva = choose(sizes, id, 41);
    this.schedule = new Schedule(zone, planGenerator(duty, id), id);
    const days = this.schedule.days((ran, worked) => this.litres(ran, worked));
    const most = Math.max(...days);
    const mean = days.reduce((total, litres) => total + litres, 0) / days.length;
    this.tank = new Tank({
      zone,
      seed: id,
      capacity: Math.ceil(Math.max(this.kva * 2.4, most * 1.6) / 10) * 10,
      daily: (most + 2 * mean) / 3,
      used: this.burnt,
      thefts: index % 7 === 5 ? 0.3 : 0,
    });
    const neglected = index % 11 === 4;
    this.faults = new FaultHistory({
      zone,
      seed: id,
      kinds: generatorFaults,
      schedule: this.schedule,
      neglected,
    });
  }

  stateAt(time: number): GeneratorState {
    const run = this.schedule.at(time);
    return { machine: this, time, run, load: this.schedule.outputAt(time, run) };
  }

  /** Kilowatts at full load. */
  get power() {
    return this.kva * 0.8;
  }

  /** Kilowatt hours of a span. */
  energy = (from: number, upto: number) => (this.power * this.schedule.worked(from, upto)) / HOUR;

  /** Litres of a span. */
  burnt = (from: number, upto: number) =>
    this.litres(this.schedule.ran(from, upto), this.schedule.worked(from, upto));

  /** An idling engine burns as well. */
  private litres = (ran: number, worked: number) =>
    (0.02 * this.kva * ran + 0.25 * this.power * worked) / HOUR;
}

export const generatorDetails = (machine: Generator, controller: Controller): ThingAttributes => ({
  make: choose(generatorMakes, machine.place.id, 42).value,
  model: `G${Math.round(machine.kva)}-${1 + (machine.place.id % 4)}`,
  kva: String(machine.kva),
  capacity: controller === "mechanical" ? "" : String(machine.tank.capacity),
  engine_sl_no: `EN${machine.place.id}`,
  genset_sl_no: `GS${machine.place.id}`,
  battery_voltage: "12",
  dg_parameter_type: controller === "mechanical" || controller === "fuel_only" ? controller : "normal",
  operation_mode: machine.place.index % 3 === 0 ? "manual" : "auto",
  dg_lock_status: machine.locked ? "1" : "0",
  is_start_stop_control_enabled: "enable",
  is_lock_unlock_control_enabled: "enable",
  commissioning_date: new Date(machine.commissioned * 1000).toISOString(),
});
