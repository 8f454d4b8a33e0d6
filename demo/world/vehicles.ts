import { ThingCategoryId as Category, type ThingAttributes } from "@/data/records";
import type { Made, Place } from "./asset";
import { HOUR } from "./calendar";
import { faultReadings, fuelReadings, positionReadings, runReadings, type Movable } from "./common-readings";
import { FaultHistory, type FaultKind } from "./faults";
import { planGenerator } from "./generator-plans";
import { between, choose, random, round } from "./noise";
import { readingsOf, unrest, type Reading } from "./readings";
import { Tour } from "./roads";
import { planWeeks, Schedule, type PlannedRun } from "./schedule";
import { tankFor, type Tank } from "./tank";
import { workOf } from "./work";

const vehicleFaults: readonly FaultKind[] = [
  { key: "flt_engine", name: "Fault Engine Temperature", running: true },
  { key: "flt_tyre", name: "Fault Tyre Pressure" },
  { key: "flt_gps", name: "Fault GPS Signal" },
];

/** Kilometres per hour at full speed. */
const FASTEST = 82;
const FASTEST_SCOOTER = 48;
/** Kilometres on a full battery. */
const FULL_RANGE = 340;

/** Two to five trips a day; every third vehicle works at night. */
function planTrips(seed: number, index: number): PlannedRun[][] {
  const begin = index % 3 === 2 ? 18 : 6;
  return planWeeks((weekday, plan) => {
    const trips = weekday === 6 ? 1 : 2 + Math.floor(random(seed, plan, 1) * 4);
    const share = (13 * HOUR) / trips;
    return Array.from({ length: trips }, (_, trip) => ({
      from: Math.floor(begin * HOUR + trip * share + between(0, 0.3, seed, plan, 10 + trip) * share),
      length: Math.floor(Math.min(between(0.35, 0.68, seed, plan, 20 + trip) * share, 3 * HOUR)),
      pace: between(0.35, 0.6, seed, plan, 30 + trip),
    }));
  });
}

/** In a larger fleet one truck shuttles all day, for a few minutes each time. */
const isShuttle = ({ category, index, customer }: Place) =>
  index === 1 && (customer.owns[category] ?? 0) >= 10;

/** A vehicle on its tours, driven by fuel or by a battery whose charge counts like a tank. */
export class Vehicle {
  readonly schedule: Schedule;
  readonly tank: Tank;
  readonly faults: FaultHistory;
  readonly isElectric: boolean;
  readonly journey: Movable["journey"];

  constructor(readonly place: Place) {
    const { id, index, customer } = place;
    this.isElectric = place.category === Category.electricVehicle;
    const plans = isShuttle(place) ? planGenerator("hybrid", id) : planTrips(id, index);
    this.schedule = new Schedule(customer.timezone, plans, id, 0.55);
    const tour = new Tour(place, id);
    this.journey = {
      at: (time) => tour.at(this.driven(place.commissioned, time)),
      movingSince: (time) => this.schedule.at(time)?.start ?? 0,
    };
    this.tank = tankFor(place, {
      daily: this.schedule.days(this.litres),
      capacity: this.isElectric ? 100 : choose([60, 80, 120, 200], id, 41),
      used: this.burnt,
      thefts: !this.isElectric && index % 5 === 3 ? 0.25 : 0,
    });
    this.faults = new FaultHistory({
      zone: customer.timezone,
      seed: id,
      kinds: vehicleFaults,
      schedule: this.schedule,
      neglected: index % 8 === 5,
    });
  }

  get fastest() {
    return this.isElectric ? FASTEST_SCOOTER : FASTEST;
  }

  /** Kilometres of a span. */
  driven = (from: number, upto: number) => (this.fastest * this.schedule.worked(from, upto)) / HOUR;

  burnt = (from: number, upto: number) =>
    this.litres(this.schedule.ran(from, upto), this.schedule.worked(from, upto));

  private litres = (ran: number, worked: number) => (0.6 * ran + (FASTEST / 7) * worked) / HOUR;
}

const { reading, state, running, summed, counter } = readingsOf<Vehicle>();

const trip = (key: string, name: string, unit: string, sum: NonNullable<Reading<Vehicle>["sum"]>) =>
  reading(key, name, unit, ({ machine, run, time }) => (run ? round(sum(machine, run.start, time)) : 0), {
    allowed_visualizations: [],
  });

const driving: Reading<Vehicle>[] = [
  ...runReadings<Vehicle>(),
  ...positionReadings<Vehicle>(),
  running("speed", "Speed", "km/hr", ({ machine, load }) => machine.fastest * load),
  summed("distance_travelled", "Distance Travelled", "km", (machine, from, upto) =>
    machine.driven(from, upto),
  ),
  counter("lifetime_distance", "Lifetime Distance", "km", (machine, from, upto) =>
    machine.driven(from, upto),
  ),
  state("start_time", "Trip Start", ({ run }) => run?.start ?? 0),
  trip("trip_dist", "Trip Distance", "km", (machine, from, upto) => machine.driven(from, upto)),
];

const faults = faultReadings<Vehicle>(vehicleFaults);

const fuelled: Reading<Vehicle>[] = [
  ...driving,
  ...fuelReadings<Vehicle>(),
  running("engine_load", "Engine Load", "%", (moment) => 18 + 70 * moment.load + 4 * unrest(moment, 5)),
  running("rpm", "Engine Speed", "rpm", ({ load }) => Math.round(800 + 1700 * load)),
  reading("temp", "Coolant Temperature", "°C", (moment) =>
    round((moment.run ? 86 : 34) + 3 * unrest(moment, 6), 1),
  ),
  trip("trip_fuel_consumption", "Trip Fuel Consumption", "L", (machine, from, upto) =>
    machine.burnt(from, upto),
  ),
  reading("vbat", "Battery Voltage", "V", (moment) =>
    round((moment.run ? 13.8 : 12.6) + 0.1 * unrest(moment, 4)),
  ),
  ...faults,
];

const electric: Reading<Vehicle>[] = [
  ...driving,
  reading("vbat_percentage", "Battery", "%", ({ machine, time }) =>
    round((machine.tank.level(time) / machine.tank.capacity) * 100),
  ),
  reading("es_range", "Estimated Range", "km", ({ machine, time }) =>
    round((FULL_RANGE * machine.tank.level(time)) / machine.tank.capacity, 1),
  ),
  summed("vbat_consumed", "Battery Consumed", "%", (machine, from, upto) => share(machine, from, upto)),
  trip("trip_vbat_consumed", "Trip Battery Consumed", "%", (machine, from, upto) =>
    share(machine, from, upto),
  ),
  reading("vbat", "Battery Voltage", "V", ({ machine, time }) =>
    round(44 + 8 * (machine.tank.level(time) / machine.tank.capacity)),
  ),
  ...faults,
];

const share = (machine: Vehicle, from: number, upto: number) =>
  (machine.burnt(from, upto) / machine.tank.capacity) * 100;

const missionKeys = [
  "calculated_runhour",
  "distance_travelled",
  "speed",
  "fuel",
  "fuel_litre",
  "fuel_consumption",
  "vbat_consumed",
  "distance_travelled_p_fuel_consumption",
];

const makes = ["orlan", "tessen", "marrow"];

export const vehicleDetails = ({ place, tank, isElectric }: Vehicle): ThingAttributes => ({
  make: choose(makes, place.id, 42),
  model: `${isElectric ? "E" : "T"}${3 + (place.id % 6)}`,
  serial_no: `VH${place.id}`,
  ...(isElectric ? {} : { capacity: String(tank.capacity) }),
});

export function makeVehicle(place: Place): Made {
  const vehicle = new Vehicle(place);
  return {
    details: () => vehicleDetails(vehicle),
    behaviour: vehicleBehaviour(vehicle, vehicle.isElectric ? electric : fuelled),
  };
}

export const vehicleBehaviour = (vehicle: Vehicle, readings: readonly Reading<Vehicle>[] = fuelled) =>
  workOf(vehicle, {
    readings,
    faults: vehicleFaults,
    missionKeys,
    noun: "Trip",
    restless: isShuttle(vehicle.place),
  });
