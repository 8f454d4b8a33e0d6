import { energyKeyOf, parameterOf } from "../generator-figures";
import { numberOf } from "../lenient";
import type { Thing } from "../records";
import { ratioOf, sumOfKnown, type Values } from "./Values";

/** A day or a run. */
export interface Span {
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
const fuelMeters = ["fuel", "fuel_consume"];
const energyMeters = ["enrg", "calculated_energy"];

export const measuresFuel = (thing: Thing) => hasParameter(thing, ...fuelMeters);

export const measuresEnergy = (thing: Thing) => hasParameter(thing, ...energyMeters);

/** The parameters that say what a thing measures: totals need no others of it. */
export const meterKeys = [...fuelMeters, ...energyMeters, "load_percentage"];

/** Nothing where none of them has the value. */
export const totalOf = (spans: readonly Span[], key: string) =>
  sumOfKnown(spans.map(({ values }) => values.sum(key)));

/** A total of 0 is a true one only where it is measured. */
export const knownTotal = (total: number | undefined, isMeasured: boolean) =>
  total === 0 && !isMeasured ? undefined : total;

/** One amount by another, over those that have both: where a sensor was out, the plain totals give a wrong one. */
export function ratioOfBoth<Key extends string>(
  amounts: readonly Partial<Record<Key, number>>[],
  amount: Key,
  per: Key,
): number | undefined {
  const both = amounts.filter((one) => one[amount] !== undefined && one[per] !== undefined);
  const total = (key: Key) => sumOfKnown(both.map((one) => one[key]));
  return ratioOf(total(amount), total(per));
}

export const perHour = (amount: number | undefined, seconds = 0) => ratioOf(amount, seconds / 3600);

/** Litres or kWh by an hour of the days or runs that have them. */
export const hourlyOf = (amounts: readonly Amounts[], key: "fuel" | "energy") =>
  perHour(ratioOfBoth(amounts, key, "seconds"), 1);

const POWER_FACTOR = 0.8;

const ratedKilowattsOf = (thing: Thing) => POWER_FACTOR * numberOf(thing.thing_details?.kva);

/** Reads the load of a day or run in per cent: the measured one, or that of its energy against the rating. */
export function loadReaderOf(thing: Thing): (values: Values) => number | undefined {
  if (hasParameter(thing, "load_percentage")) return (values) => values.avg("load_percentage");
  const [energyKey, kilowatts] = [energyKeyOf(thing), ratedKilowattsOf(thing)];
  return (values) =>
    ratioOf(perHour(values.sum(energyKey), values.sum("calculated_runhour")), kilowatts / 100);
}

/** Seconds, litres and kWh; each is missing where nobody measured it. */
export interface Amounts {
  seconds?: number;
  fuel?: number;
  energy?: number;
  filled?: number;
  drained?: number;
}

export interface Totals extends Amounts {
  /** Each over the days or runs that have both values. */
  fuelPerHour?: number;
  energyPerHour?: number;
  fuelPerEnergy?: number;
  energyPerFuel?: number;
  /** Of the days or runs that have burned fuel and made energy. */
  paired: { fuel?: number; energy?: number };
  /** Per cent, weighted by the run time that has one; 0 of a set that stood still. Missing where nobody can tell it. */
  load?: number;
}

export function totalsOf(spans: readonly Span[], thing: Thing): Totals {
  const [energyKey, loadOf] = [energyKeyOf(thing), loadReaderOf(thing)];
  const fuelKeys = ["fuel_consumption", "fuel_filled", "fuel_theft"];
  const hasFuel = measuresFuel(thing) || fuelKeys.some((key) => totalOf(spans, key));
  const hasEnergy = measuresEnergy(thing) || Boolean(totalOf(spans, energyKey));
  const hasLoad = hasParameter(thing, "load_percentage") || (hasEnergy && ratedKilowattsOf(thing) > 0);
  const amounts = spans.map(({ values }) => {
    const [seconds, load] = [values.sum("calculated_runhour"), loadOf(values)];
    return {
      seconds,
      fuel: hasFuel ? values.sum("fuel_consumption") : undefined,
      energy: hasEnergy ? values.sum(energyKey) : undefined,
      filled: hasFuel ? values.sum("fuel_filled") : undefined,
      drained: hasFuel ? values.sum("fuel_theft") : undefined,
      carried: seconds !== undefined && load !== undefined ? seconds * load : undefined,
    };
  });
  const total = (key: keyof Amounts, some: Amounts[] = amounts) => sumOfKnown(some.map((one) => one[key]));
  const paired = amounts.filter(({ fuel, energy }) => fuel && energy);
  const seconds = total("seconds");
  return {
    seconds,
    fuel: total("fuel"),
    energy: total("energy"),
    filled: total("filled"),
    drained: total("drained"),
    fuelPerHour: hourlyOf(amounts, "fuel"),
    energyPerHour: hourlyOf(amounts, "energy"),
    fuelPerEnergy: ratioOfBoth(amounts, "fuel", "energy"),
    energyPerFuel: ratioOfBoth(amounts, "energy", "fuel"),
    paired: { fuel: total("fuel", paired), energy: total("energy", paired) },
    load: !hasLoad ? undefined : seconds === 0 ? 0 : ratioOfBoth(amounts, "carried", "seconds"),
  };
}
