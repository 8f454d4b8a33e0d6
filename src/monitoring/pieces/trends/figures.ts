import { ratioOf, Values } from "@/data/days";
import { energyKeyOf } from "@/data/generator-figures";
import { findByThing } from "@/data/live";
import type { Thing, ThingDataRow } from "@/data/records";
import { daysOf, startOf, type TimeRange } from "@/data/time";

/** What machines did in a span of time. */
export interface Sums {
  seconds: number;
  fuel: number;
  energy: number;
  /** Energy and fuel of the machines' days that have both: the rest says nothing about efficiency. */
  energyWithFuel: number;
  fuelWithEnergy: number;
  /** Fuel and run time likewise. */
  fuelWithSeconds: number;
  secondsWithFuel: number;
}

/** Days of a fleet, added up over its machines, and what they come to. */
export interface DailyFigures {
  /** One for each day of the range; `at` is its start in milliseconds. */
  days: (Sums & { at: number })[];
  totals: Sums;
}

const nothing: Sums = {
  seconds: 0,
  fuel: 0,
  energy: 0,
  energyWithFuel: 0,
  fuelWithEnergy: 0,
  fuelWithSeconds: 0,
  secondsWithFuel: 0,
};

function add(sums: Sums, seconds: number | undefined, fuel: number | undefined, energy: number | undefined) {
  sums.seconds += seconds ?? 0;
  sums.fuel += fuel ?? 0;
  sums.energy += energy ?? 0;
  if (fuel && energy) {
    sums.fuelWithEnergy += fuel;
    sums.energyWithFuel += energy;
  }
  if (fuel !== undefined && seconds !== undefined) {
    sums.fuelWithSeconds += fuel;
    sums.secondsWithFuel += seconds;
  }
}

/** Kilowatt hours from a litre; a fleet's is a mean, not a sum. */
export const energyPerLitre = (sums: Sums) => ratioOf(sums.energyWithFuel, sums.fuelWithEnergy);

/** Litres in an hour of running, by the machines that measure both. */
export const fuelPerHour = (sums: Sums) => ratioOf(sums.fuelWithSeconds, sums.secondsWithFuel / 3600);

/** One pass over the daily rows. Without any rows there are no days to show. */
export function dailyFiguresOf(
  rows: readonly ThingDataRow[],
  thing_ids: readonly number[],
  things: readonly Thing[],
  range: TimeRange,
): DailyFigures {
  const starts = rows.length > 0 ? daysOf(range) : [];
  const placeOf = new Map(starts.map((day, at) => [day, at]));
  const days = starts.map((day) => ({ ...nothing, at: day * 1000 }));
  const totals = { ...nothing };
  const shown = new Set(thing_ids);

  for (const row of rows) {
    // Rows come at the start of their day; one a little later belongs to the same day.
    const at = placeOf.get(row.time) ?? placeOf.get(startOf("day", row.time));
    if (at === undefined || !shown.has(row.thing_id)) continue;
    const values = new Values(row.parameter_values);
    const seconds = values.sum("calculated_runhour");
    const fuel = values.sum("fuel_consumption");
    const energy = values.sum(energyKeyOf(findByThing(things, row.thing_id)));
    add(days[at]!, seconds, fuel, energy);
    add(totals, seconds, fuel, energy);
  }
  return { days, totals };
}
