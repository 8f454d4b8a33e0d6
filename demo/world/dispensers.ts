import { ThingCategoryId as Category, type AggregateValues } from "@/data/records";
import type { Made, Place } from "./asset";
import { HOUR, MINUTE } from "./calendar";
import { positionReadings, runReadings, type Running } from "./common-readings";
import { between, choose, random } from "./noise";
import { measure, readingsOf, type Reading } from "./readings";
import { planWeeks, Schedule, type Run } from "./schedule";

/** Litres per hour at full flow. */
const FLOW = 2400;

const planTransactions = (seed: number) =>
  planWeeks((weekday, plan) =>
    Array.from({ length: weekday === 6 ? 2 : 6 + Math.floor(random(seed, plan, 1) * 6) }, (_, turn) => ({
      from: Math.floor((7 + turn + between(0, 0.6, seed, plan, turn)) * HOUR),
      length: Math.floor(between(2, 14, seed, plan, 30 + turn) * MINUTE),
      pace: between(0.5, 0.9, seed, plan, 60 + turn),
    })),
  );

interface Dispenser extends Running {
  dispensed(from: number, upto: number): number;
}

const { summed, counter } = readingsOf<Dispenser>();
const volume: Reading<Dispenser>[] = [
  summed("volm", "Dispensed Volume", "L", (machine, from, upto) => machine.dispensed(from, upto)),
  counter("totv", "Totalized Volume", "L", (machine, from, upto) => machine.dispensed(from, upto)),
];
const common = [...runReadings<Dispenser>(), ...positionReadings<Dispenser>()];

const employees = ["Asha Nair", "Ben Cole", "Devi Rao", "Imran Shaikh"];

/** What the device notes of a transaction beside its amounts. */
function noteOf({ id, category }: Place, run: Run): Record<string, AggregateValues | string> {
  const employee = Math.floor(random(id, run.start, 91) * employees.length);
  if (category === Category.beacon) return { device_sl: { snapshot: `BC${id}${employee}` } };
  return {
    trnn: { snapshot: Math.floor(run.start / MINUTE) % 1_000_000 },
    nzid: { snapshot: 1 + (Math.floor(run.start / MINUTE) % 2) },
    em_name: employees[employee]!,
    emid: { snapshot: 100 + employee },
  };
}

/** Fuel dispensers and the beacons that see them: each transaction is a run. */
export function makeDispenser(place: Place): Made {
  const schedule = new Schedule(place.customer.timezone, planTransactions(place.id), place.id);
  const machine: Dispenser = {
    place,
    schedule,
    dispensed: (from, upto) => (FLOW * schedule.worked(from, upto)) / HOUR,
  };
  const isBeacon = place.category === Category.beacon;
  return {
    details: () => ({ make: choose(["stellan", "tessen"], place.id, 42), model: isBeacon ? "B2" : "D4" }),
    behaviour: {
      ...measure(machine, isBeacon ? common : [...volume, ...common]),
      missionKeys: ["calculated_runhour", "volm", "totv"],
      noteOf: (run) => noteOf(place, run),
      runs: (from, upto) => schedule.between(from, upto),
    },
  };
}
