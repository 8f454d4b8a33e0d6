import { sum } from "es-toolkit";
import { numberOf } from "../lenient";
import type { AggregateValues, Thing, ThingDataRow } from "../records";

type ByKey = ThingDataRow["parameter_values"];

function read(values: ByKey | undefined, key: string, attribute: keyof AggregateValues) {
  const value = numberOf((values?.[key] as AggregateValues | null | undefined)?.[attribute] ?? Number.NaN);
  return Number.isFinite(value) ? value : undefined;
}

/** What the platform made of one day or one run. Each reading is a number, or nothing. */
export class Values {
  constructor(
    private readonly sums: ByKey | undefined,
    private readonly levels = sums,
  ) {}

  /** A counter that was reset leaves a negative sum, which is no value. */
  sum(key: string): number | undefined {
    const sum = read(this.sums, key, "sum");
    return sum !== undefined && sum >= 0 ? sum : undefined;
  }

  avg(key: string) {
    return read(this.sums, key, "avg");
  }

  first(key: string) {
    return read(this.levels, key, "initial");
  }

  last(key: string) {
    return read(this.levels, key, "snapshot");
  }
}

/** Nothing where none of them is known. */
export function sumOfKnown(amounts: readonly (number | undefined)[]): number | undefined {
  const known = amounts.filter((amount) => amount !== undefined);
  return known.length > 0 ? sum(known) : undefined;
}

/** Nothing where either is missing, or there is nothing to divide by. */
export const ratioOf = (amount: number | undefined, per: number | undefined): number | undefined =>
  amount !== undefined && per !== undefined && per > 0 ? amount / per : undefined;

/**
 * The litres of a level in per cent; nothing without a level or a capacity. Above 100 % it is not cut, or a fill
 * wouldn't add up.
 */
export function litresAt(percent: unknown, thing: Thing, capacityKey = "capacity") {
  const [level, capacity] = [numberOf(percent), numberOf(thing.thing_details?.[capacityKey])];
  return !Number.isNaN(level) && capacity > 0 ? (capacity * level) / 100 : undefined;
}
