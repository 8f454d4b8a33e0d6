import { Values } from "@/data/days";
import { energyKeyOf } from "@/data/generator-figures";
import { findByThing } from "@/data/live";
import type { Thing, ThingDataRow } from "@/data/records";
import { daysOf, startOf, type TimeRange } from "@/data/time";

/** What machines did in a span of time. */
export interface Sums {
  runSeconds: number;
  fuel: number;
  energy: number;
  /** Energy and fuel of the machines' days that have both: the rest says nothing about efficiency. */
  energyWithFuel: number;
  fuelWithEnergy: number;
  /** Run time of those that measure their fuel. */
  secondsWithFuel: number;
}

/** Days of a fleet, added up over its machines, and what they come to. */
export interface DailyFigures {
  /** One for each day of the range; `at` is its start in milliseconds. */
  days: (Sums & { at: number })[];
  totals: Sums;
}

const nothing: Sums = {
  runSeconds: 0,
  fuel: 0,
  energy: 0,
  energyWithFuel: 0,
  fuelWithEnergy: 0,
  secondsWithFuel: 0,
};

function add(sums: Sums, runSeconds: number, fuel: number | undefined, energy: number) {
  sums.runSeconds += runSeconds;
  sums.energy += energy;
  if (fuel === undefined) return;
  sums.fuel += fuel;
  sums.secondsWithFuel += runSeconds;
  if (energy > 0) sums.fuelWithEnergy += fuel;
  if (fuel > 0) sums.energyWithFuel += energy;
}

const quotient = (amount: number, by: number) => (by > 0 ? amount / by : undefined);

/** Kilowatt hours from a litre; a fleet's is a mean, not a sum. */
export const energyPerLitre = (sums: Sums) => quotient(sums.energyWithFuel, sums.fuelWithEnergy);

/** Litres in an hour of running. */
export const fuelPerHour = (sums: Sums) => quotient(sums.fuel, sums.secondsWithFuel / 3600);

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
    const runSeconds = values.sum("calculated_runhour") ?? 0;
    const fuel = values.sum("fuel_consumption");
    const energy = values.sum(energyKeyOf(findByThing(things, row.thing_id))) ?? 0;
    add(days[at]!, runSeconds, fuel, energy);
    add(totals, runSeconds, fuel, energy);
  }
  return { days, totals };
}
