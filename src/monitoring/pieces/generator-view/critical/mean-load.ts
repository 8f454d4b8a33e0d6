import { ratioOf, Values } from "@/data/days";
import { parameterOf } from "@/data/generator-figures";
import type { Thing, ThingDataRow } from "@/data/records";

/**
 * The mean load of some days in per cent: over all the time that the machine ran, or with all days
 * alike that tell of one.
 */
export function meanLoadOf(
  rows: readonly ThingDataRow[],
  thing: Thing,
  weighedBy: "hours" | "days" = "hours",
): number {
  if (!parameterOf(thing, "load_percentage")) return 0;
  let weight = 0;
  let carried = 0;
  for (const { parameter_values } of rows) {
    const values = new Values(parameter_values);
    const load = values.avg("load_percentage");
    const ofDay = weighedBy === "days" ? Number(load !== undefined) : (values.sum("calculated_runhour") ?? 0);
    weight += ofDay;
    carried += ofDay * (load ?? 0);
  }
  return ratioOf(carried, weight) ?? 0;
}
