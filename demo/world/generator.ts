/*
 * Models one generator set whose figures all follow from its place: id and index settle its size,
 * faults and whether it travels, while the duty passed in shapes its schedule. The schedule says
 * how long the engine ran and worked, and fuel, energy and the tank's level are computed from
 * that. The fault history follows the same schedule. Apart from commands given to the schedule,
 * the lock flag is the state that changes later, and generatorDetails turns it and the fixed
 * figures into the strings a thing's record holds.
 */
import type { ThingAttributes } from "@/data/records";
import type { Oddity } from "../customers";
import type { Place } from "./asset";
import { HOUR } from "./calendar";
import { FaultHistory, type FaultKind } from "./faults";
import { planGenerator, type Duty } from "./generator-plans";
import { Journey } from "./journey";
import type { Make } from "./makes";
import { choose } from "./noise";
import { Schedule } from "./schedule";
import { tankFor, type Tank } from "./tank";

/** What the controller of a set can measure. */
export type Controller =
  | "full"
  | "mains"
  | "tower"
  | "basic"
  | "small"
  | "no_fuel_sensor"
  | "mechanical"
  | "mechanical_with_sensor"
  | "fuel_only";

/**
 * Undefined when the customer has no list of oddities or the list is shorter than the index.
 */
export const oddityOf = ({ customer, index }: Pick<Place, "customer" | "index">): Oddity | undefined =>
  customer.oddities?.[index];

/**
 * Controllers without an entry here are reported as "normal" by generatorDetails.
 */
const parameterTypes: Partial<Record<Controller, ThingAttributes["dg_parameter_type"]>> = {
  mechanical: "mechanical",
  mechanical_with_sensor: "mechanical",
  fuel_only: "fuel_only",
};

const makes: readonly Make[] = ["corvane", "halden", "brookmere", "tarrow"];

const sizes = [15, 25, 40, 62.5, 82.5, 100, 125];

export const generatorFaults: readonly FaultKind[] = [
  { key: "debug_f_fuel_trip", name: "Fault Fuel Trip", running: true },
  { key: "debug_f_llop_trip", name: "Fault LLOP Trip", running: true },
  { key: "debug_f_hwt_trip", name: "Fault High Water Temperature Trip", running: true },
  { key: "debug_f_gen_ovl_fre", name: "Fault Generator Over-Frequency", running: true },
  { key: "debug_f_oload_w", name: "Fault Overload Warning", running: true },
  { key: "debug_f_batl_w", name: "Fault Low Battery Warning" },
  { key: "debug_f_fa_to_start", name: "Fault Fail to Start" },
  { key: "debug_f_emergency", name: "Fault Emergency Stop" },
  { key: "debug_f_canopy", name: "Fault Canopy Door Open" },
];

/** One generator set: its engine, its tank and what its controller measures. */
export class Generator {
  readonly kva: number;
  readonly schedule: Schedule;
  readonly tank: Tank;
  readonly faults: FaultHistory;
  /** A few are for hire and change their place. */
  readonly journey?: Journey;
  /**
   * Set by the lock commands and read each time the details are built, so it must live on the
   * machine and not in the details.
   */
  locked = false;

  constructor(
    readonly place: Place,
    duty: Duty,
  ) {
    const { id, index, customer } = place;
    const zone = customer.timezone;
    this.kva = choose(sizes, id, 41);
    this.schedule = new Schedule(zone, planGenerator(duty, id), id);
    // Size and schedule must be set before this, because litres reads the size and the schedule
    // counts the days with it. The arrow fields litres and burnt already exist here, since fields
    // are initialised before the constructor's body. A 100 kVA set gets a tank of 240 litres.
    this.tank = tankFor(place, {
      daily: this.schedule.days(this.litres),
      capacity: this.kva * 2.4,
      used: this.burnt,
      thefts: [2, 5].includes(index % 7) ? 0.4 : 0,
    });
    if (index % 50 === 5) this.journey = new Journey(place);
    // Indexes 4, 15, 26 and so on.
    const neglected = index % 11 === 4;
    this.faults = new FaultHistory({
      zone,
      seed: id,
      kinds: generatorFaults,
      schedule: this.schedule,
      neglected,
    });
  }

  /** Only a set in manual mode can be locked from afar. */
  get isManual() {
    // Indexes 0, 3, 6 and so on are manual; the rest are reported as "auto".
    return this.place.index % 3 === 0;
  }

  /** Kilowatts at full load. */
  get power() {
    // Fuel depends on this as well: a 100 kVA set gives 80 kW, so an hour at full load burns 2
    // litres for running and 20 for the work, 22 in all.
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

/**
 * Builds the record anew on each call, so a changed lock shows at once. Figures that are not known
 * become empty strings, not missing keys. Sizes below 30 kVA, that is 15 and 25, count as single
 * phase with a power factor of 1. The commissioning time is in seconds and is multiplied by 1000
 * for Date.
 */
export const generatorDetails = (machine: Generator, controller: Controller): ThingAttributes => ({
  make: choose(makes, machine.place.id, 42),
  model: `G${Math.round(machine.kva)}-${1 + (machine.place.id % 4)}`,
  kva: oddityOf(machine.place) === "unrated" ? "" : String(machine.kva),
  capacity:
    controller === "mechanical" || controller === "no_fuel_sensor" ? "" : String(machine.tank.capacity),
  engine_sl_no: `EN${machine.place.id}`,
  genset_sl_no: `GS${machine.place.id}`,
  battery_voltage: "12",
  power_factor: machine.kva < 30 ? "1" : "0.8",
  dg_phase: machine.kva < 30 ? "single" : "three",
  dg_parameter_type: parameterTypes[controller] ?? "normal",
  operation_mode: machine.isManual ? "manual" : "auto",
  dg_lock_status: machine.locked ? "1" : "0",
  is_start_stop_control_enabled: "enable",
  is_lock_unlock_control_enabled: "enable",
  commissioning_date: new Date(machine.place.commissioned * 1000).toISOString(),
});
