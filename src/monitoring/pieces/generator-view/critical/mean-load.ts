import { mean } from "es-toolkit";
import { parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { AggregateValues, Mission, Thing, ThingDataRow } from "@/data/records";

/** The mean load of some runs in per cent; a long run counts for more than a short one. */
export function meanLoadOf(missions: readonly Mission[], thing: Thing): number {
  if (!parameterOf(thing, "load_percentage")) return 0;
  let seconds = 0;
  let carried = 0;
  for (const { Details } of missions) {
    const { calculated_runhour, load_percentage } = Details?.aggregate_data ?? {};
    const running = calculated_runhour?.sum ?? 0;
    seconds += running;
    carried += running * (load_percentage?.avg ?? 0);
  }
  return seconds > 0 ? carried / seconds : 0;
}

/** The mean of the days that have a load, in per cent. */
export function meanOfDays(rows: readonly ThingDataRow[], thing: Thing): number {
  if (!parameterOf(thing, "load_percentage")) return 0;
  const loads = rows
    .map(({ parameter_values }) => (parameter_values["load_percentage"] as AggregateValues | undefined)?.avg)
    .map(numberOf)
    .filter((load) => !Number.isNaN(load));
  return loads.length > 0 ? mean(loads) : 0;
}
