import { uniqBy } from "es-toolkit";
import { listOf } from "../lenient";
import type { Thing } from "../records";

/** The parameters of the chosen things that may be drawn as "raw", "avg" and so on. */
export function getVisualizableParameters(
  things: readonly Thing[] | null | undefined,
  thing_ids: readonly number[] | null | undefined,
  visualization: string,
) {
  const thingOf = new Map(listOf(things).map((thing) => [thing.id, thing]));
  const chosen = listOf(thing_ids).flatMap((id) => thingOf.get(id) ?? []);
  const drawable = chosen
    .flatMap((thing) => listOf(thing.parameters))
    .filter((parameter) => listOf(parameter.allowed_visualizations).includes(visualization));
  const parametersArray = uniqBy(drawable, (parameter) => parameter.key);
  return { parametersArray, parametersKeyArray: parametersArray.map((parameter) => parameter.key) };
}
