import { sumBy } from "es-toolkit";
import { energyKeyOf, parameterOf } from "../generator-figures";
import { numberOf } from "../lenient";
import type { Thing } from "../records";
import { ratioOf, type Values } from "./Values";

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
export const measuresFuel = (thing: Thing) => hasParameter(thing, "fuel", "fuel_consume");

export const measuresEnergy = (thing: Thing) => hasParameter(thing, "enrg", "calculated_energy");

/** 0 over nothing. */
export const totalOf = (spans: readonly Span[], key: string) =>
  sumBy(spans, ({ values }) => values.sum(key) ?? 0);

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

/** Seconds, litres and kWh. */
export interface Totals {
  seconds: number;
  fuel: number;
  energy: number;
  filled: number;
  drained: number;
  /** Of the days or runs that have burned fuel and made energy. */
  paired: { fuel: number; energy: number };
  /** Per cent, weighted by all the run time; 0 without any. Missing where it is neither measured nor rated. */
  load?: number;
}

export function totalsOf(spans: readonly Span[], thing: Thing): Totals {
  const [energyKey, loadOf] = [energyKeyOf(thing), loadReaderOf(thing)];
  const paired = spans.filter(({ values }) => values.sum("fuel_consumption") && values.sum(energyKey));
  const seconds = totalOf(spans, "calculated_runhour");
  const carried = sumBy(
    spans,
    ({ values }) => (values.sum("calculated_runhour") ?? 0) * (loadOf(values) ?? 0),
  );
  const hasLoad = hasParameter(thing, "load_percentage") || ratedKilowattsOf(thing) > 0;
  return {
    seconds,
    fuel: totalOf(spans, "fuel_consumption"),
    energy: totalOf(spans, energyKey),
    filled: totalOf(spans, "fuel_filled"),
    drained: totalOf(spans, "fuel_theft"),
    paired: { fuel: totalOf(paired, "fuel_consumption"), energy: totalOf(paired, energyKey) },
    load: seconds === 0 ? 0 : hasLoad ? carried / seconds : undefined,
  };
}
