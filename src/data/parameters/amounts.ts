import { listOf } from "../lenient";
import type { ThingParameter } from "../records";

type Drawable = Pick<ThingParameter, "allowed_visualizations">;

/** Litres, kilometres and kilowatt hours add up over a time; levels, such as a temperature, don't. */
export const isAmount = (parameter: Drawable | undefined) =>
  listOf(parameter?.allowed_visualizations).includes("cumulative");

/** What tells of an hour or a day of a parameter: how much there was, or how high it stood. */
export const aggregateOf = (parameter: Drawable | undefined) => (isAmount(parameter) ? "sum" : "avg");
