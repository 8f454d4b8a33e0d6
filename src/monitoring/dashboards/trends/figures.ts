import { energyKeyOf } from "@/data/generator-figures";
import { findByThing } from "@/data/live";
import type { AggregateValues, Thing, ThingDataRow } from "@/data/records";
import { addTime, startOf, type TimeRange } from "@/data/time";

/** Milliseconds and value, one for each day of the range. */
export type DayPoint = [at: number, value: number];

/** Days of a fleet, added up over its machines, and what they come to. */
export interface DailyFigures {
  runSeconds: DayPoint[];
  fuel: DayPoint[];
  energy: DayPoint[];
  energyPerLitre: DayPoint[];
  fuelPerHour: DayPoint[];
  totals: {
    runSeconds: number;
    fuel: number;
    energy: number;
    /** Energy and fuel of the days that have both: the rest says nothing about efficiency. */
    energyWithFuel: number;
    fuelWithEnergy: number;
  };
}

const sumOf = (row: ThingDataRow, key: string) =>
  Number((row.parameter_values[key] as AggregateValues | undefined)?.sum) || 0;

function daysOf([from, upto]: TimeRange): number[] {
  const days: number[] = [];
  for (let day = startOf("day", from); day <= upto; day = addTime(day, 1, "day")) days.push(day);
  return days;
}

/** One pass over the daily rows. Without any rows there are no days to show. */
export function dailyFiguresOf(
  rows: readonly ThingDataRow[],
  thing_ids: readonly number[],
  things: readonly Thing[],
  range: TimeRange,
): DailyFigures {
  const days = rows.length > 0 ? daysOf(range) : [];
  const placeOf = new Map(days.map((day, at) => [day, at]));
  const series = () => days.map((day): DayPoint => [day * 1000, 0]);
  const figures: DailyFigures = {
    runSeconds: series(),
    fuel: series(),
    energy: series(),
    energyPerLitre: series(),
    fuelPerHour: series(),
    totals: { runSeconds: 0, fuel: 0, energy: 0, energyWithFuel: 0, fuelWithEnergy: 0 },
  };
  const { totals } = figures;
  const shown = new Set(thing_ids);

  for (const row of rows) {
    // Rows come at the start of their day; one a little later belongs to the same day.
    const at = placeOf.get(row.time) ?? placeOf.get(startOf("day", row.time));
    if (at === undefined || !shown.has(row.thing_id)) continue;
    const runSeconds = sumOf(row, "calculated_runhour");
    const fuel = sumOf(row, "fuel_consumption");
    const energy = sumOf(row, energyKeyOf(findByThing(things, row.thing_id)));

    figures.runSeconds[at]![1] += runSeconds;
    figures.fuel[at]![1] += fuel;
    figures.energy[at]![1] += energy;
    if (fuel > 0) figures.energyPerLitre[at]![1] += energy / fuel;
    if (runSeconds > 0) figures.fuelPerHour[at]![1] += fuel / (runSeconds / 3600);

    totals.runSeconds += runSeconds;
    totals.fuel += fuel;
    totals.energy += energy;
    if (energy > 0) totals.fuelWithEnergy += fuel;
    if (fuel > 0) totals.energyWithFuel += energy;
  }
  return figures;
}
