import { ratioOf, Values } from "@/data/days";
import { parameterOf } from "@/data/generator-figures";
import type { Thing, ThingDataRow } from "@/data/records";

/**
 * The mean load of some days in per cent, by the time that the machine ran on each, or with all
 * days alike. Nothing where no day tells of it: that is no load of 0.
 */
export function meanLoadOf(
  rows: readonly ThingDataRow[],
  thing: Thing,
  weighedBy: "hours" | "days" = "hours",
): number | undefined {
  if (!parameterOf(thing, "load_percentage")) return undefined;
  let weight = 0;
  let carried = 0;
  for (const { parameter_values } of rows) {
    const values = new Values(parameter_values);
    const load = values.avg("load_percentage");
    if (load === undefined) continue;
    const ofDay = weighedBy === "days" ? 1 : (values.sum("calculated_runhour") ?? 0);
    weight += ofDay;
    carried += ofDay * load;
  }
  return ratioOf(carried, weight);
}
