import { sumBy } from "es-toolkit";
import { energyKeyOf, parameterOf } from "../generator-figures";
import { numberOf } from "../lenient";
import type { Thing } from "../records";
import { ratioOf, type Values } from "./Values";

/** A day or a run. */
interface Span {
  values: Values;
}

/** What the days of generator sets are asked for. */
export const generatorSumKeys = [
  "calculated_runhour",
  "fuel_consumption",
  "enrg",
  "calculated_energy",
  "fuel_filled",
  "fuel_theft",
  "load_percentage",
];

export const hasParameter = (thing: Thing, ...keys: string[]) => keys.some((key) => parameterOf(thing, key));

/** By a sensor or the controller's own count. */
export const measuresFuel = (thing: Thing) => hasParameter(thing, "fuel", "fuel_consume");

export const measuresEnergy = (thing: Thing) => hasParameter(thing, "enrg", "calculated_energy");

export const totalOf = (spans: readonly Span[], key: string) =>
  sumBy(spans, ({ values }) => values.sum(key) ?? 0);

/** A total of 0 is a true one only where it is measured. */
export const knownTotal = (total: number, isMeasured: boolean) => total || (isMeasured ? 0 : undefined);

export const perHour = (amount: number | undefined, seconds = 0) => ratioOf(amount, seconds / 3600);

const POWER_FACTOR = 0.8;

const ratedKilowattsOf = (thing: Thing) => POWER_FACTOR * numberOf(thing.thing_details?.kva);

/** Reads the load of a day or run in per cent: the measured one, or that of its energy against the rating. */
export function loadReaderOf(thing: Thing): (values: Values) => number | undefined {
  if (hasParameter(thing, "load_percentage")) return (values) => values.avg("load_percentage");
  const [energyKey, kilowatts] = [energyKeyOf(thing), ratedKilowattsOf(thing)];
  return (values) =>
    ratioOf(perHour(values.sum(energyKey), values.sum("calculated_runhour")), kilowatts / 100);
}

/** Seconds, litres and kWh; litres and kWh are missing where nobody measures them. */
export interface Totals {
  seconds: number;
  fuel?: number;
  energy?: number;
  filled?: number;
  drained?: number;
  /** Of the days or runs that have both: where a sensor was out, a ratio of the plain totals is wrong. */
  paired: { fuel: number; energy: number };
  /** Per cent, weighted by the run time that has one; 0 of a set that stood still. Missing where nobody can tell it. */
  load?: number;
}

export function totalsOf(spans: readonly Span[], thing: Thing): Totals {
  const [energyKey, loadOf] = [energyKeyOf(thing), loadReaderOf(thing)];
  const totals = { seconds: 0, fuel: 0, energy: 0, filled: 0, drained: 0, paired: { fuel: 0, energy: 0 } };
  const known = { load: 0, seconds: 0 };
  for (const { values } of spans) {
    const seconds = values.sum("calculated_runhour") ?? 0;
    const fuel = values.sum("fuel_consumption") ?? 0;
    const energy = values.sum(energyKey) ?? 0;
    totals.seconds += seconds;
    totals.fuel += fuel;
    totals.energy += energy;
    totals.filled += values.sum("fuel_filled") ?? 0;
    totals.drained += values.sum("fuel_theft") ?? 0;
    const load = loadOf(values);
    if (load !== undefined) {
      known.load += seconds * load;
      known.seconds += seconds;
    }
    if (fuel > 0 && energy > 0) {
      totals.paired.fuel += fuel;
      totals.paired.energy += energy;
    }
  }
  const hasFuel = measuresFuel(thing) || totals.fuel + totals.filled + totals.drained > 0;
  const hasEnergy = measuresEnergy(thing) || totals.energy > 0;
  const hasLoad = hasParameter(thing, "load_percentage") || (hasEnergy && ratedKilowattsOf(thing) > 0);
  const meanLoad = totals.seconds > 0 ? ratioOf(known.load, known.seconds) : 0;
  return {
    ...totals,
    ...(!hasFuel && { fuel: undefined, filled: undefined, drained: undefined }),
    ...(!hasEnergy && { energy: undefined }),
    load: hasLoad ? meanLoad : undefined,
  };
}
