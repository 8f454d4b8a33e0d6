import { energyKeyOf, NO_VALUE } from "../generator-figures";
import type { Thing } from "../records";
import type { Day } from "./days";
import { decimals, runTime } from "./texts";
import { perHour } from "./totals";
import { litresAt, ratioOf } from "./Values";

/** Writes the days of one generator set. "NA": the day has no such value; "-": it cannot be computed. */
export function generatorDayWriterOf(thing: Thing) {
  const energyKey = energyKeyOf(thing);
  return ({ date, values }: Day) => {
    const seconds = values.sum("calculated_runhour");
    const fuel = values.sum("fuel_consumption");
    const energy = values.sum(energyKey);
    const noRatio = fuel === undefined && energy === undefined ? NO_VALUE : undefined;
    return {
      date,
      runhour: runTime(seconds, NO_VALUE),
      fuel_cons: decimals(fuel, NO_VALUE),
      enrg_gen: decimals(energy, NO_VALUE),
      start_energy: decimals(values.first("enrg"), NO_VALUE),
      end_energy: decimals(values.last("enrg"), NO_VALUE),
      mileage: decimals(perHour(fuel, seconds)),
      start_fuel: decimals(litresAt(values.first("fuel"), thing), NO_VALUE),
      end_fuel: decimals(litresAt(values.last("fuel"), thing), NO_VALUE),
      fuel_per_enrg: decimals(ratioOf(fuel, energy), noRatio),
      enrg_per_fuel: decimals(ratioOf(energy, fuel), noRatio),
      load_percentage: decimals(values.avg("load_percentage")),
      fuel_filled: decimals(values.sum("fuel_filled"), NO_VALUE),
      fuel_drained: decimals(values.sum("fuel_theft"), NO_VALUE),
    };
  };
}
