import { categoriesWhere } from "../categories/kinds";
import { numberOf } from "../lenient";
import type { ParameterDetail, Thing, ThingCategory, ThingParameter } from "../records";

const livePriority = categoriesWhere(({ isListedFirst }) => isListedFirst);

function priorityOf(thing: Thing | null): number {
  const place = livePriority.indexOf(Number(thing?.category));
  return place < 0 ? livePriority.length : place;
}

/** Reorders the reply's own list: stations, meters and cameras come before all other things. */
export function sortThingsByCategoryPriority(reply: { things?: Thing[] } | null | undefined) {
  const things = reply?.things;
  return Array.isArray(things) ? things.sort((one, other) => priorityOf(one) - priorityOf(other)) : undefined;
}

/** What has no position of its own stands at the end. */
function positionOf(detail: ParameterDetail | null | undefined): number {
  const order = numberOf(detail?.order);
  return order > 0 ? order : Number.MAX_SAFE_INTEGER;
}

const byPositionAndName = (one: ParameterDetail | null, other: ParameterDetail | null) =>
  positionOf(one) - positionOf(other) || String(one?.name).localeCompare(String(other?.name));

/** Reorders the given list, and the category's details with it, as the category is configured. */
export function sortParamsByOrder<Parameter extends Pick<ThingParameter, "key">>(
  category: Pick<ThingCategory, "parameter_details"> | null | undefined,
  parameters: Parameter[] | null | undefined,
): Parameter[] {
  if (!Array.isArray(parameters)) return [];
  const details = category?.parameter_details;
  if (!Array.isArray(details)) return parameters;
  details.sort(byPositionAndName);
  const rankOf = (parameter: Parameter | null) =>
    positionOf(details.find((detail) => detail?.key === parameter?.key));
  return parameters.sort((one, other) => rankOf(one) - rankOf(other));
}
