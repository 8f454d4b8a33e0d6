import { numberOf, listOf } from "../lenient";
import type { LatestDataRecord, Thing, ThingCategory, ThingParameter, ThingsListResponse } from "../records";
import { buildCategoryTree, type CategoryTreeEntry } from "./category-tree";
import { labelIntervals, type IntervalOption } from "./intervals";

/** A thing as selectors list it. */
export interface ListedThing extends Pick<Thing, "id" | "name" | "offline_timeout" | "category"> {
  value: Thing["id"];
  thing_details?: Thing["thing_details"];
}

/** The lookups that pages work with, derived from a things list: their `modifiedResponse`. */
export interface ThingsDigest {
  all_thing_ids: number[];
  things_list: ListedThing[];
  thing_name_list: Record<number, string>;
  latest_parameter_data: LatestDataRecord[];
  category_list_tree: CategoryTreeEntry[];
  sub_category_object: Record<number, string>;
  data_aggregation_allowed_intervals: IntervalOption[];
  param_key_data: string[];
  /** All parameters that occur, the first of each key. */
  param_data: ThingParameter[];
}

const listed = ({ id, name, offline_timeout, category }: Thing): ListedThing => ({
  id,
  value: id,
  name,
  offline_timeout,
  category,
});

function digestThings(
  reply: ThingsListResponse | null | undefined,
  list: (thing: Thing) => ListedThing,
  isTopLevel: (category: ThingCategory) => boolean,
): ThingsDigest {
  const things = listOf(reply?.things);
  const thing_name_list: ThingsDigest["thing_name_list"] = {};
  const latest_parameter_data: LatestDataRecord[] = [];
  const parameters = new Map<string, ThingParameter>();

  for (const thing of things) {
    const data: LatestDataRecord["data"] = {};
    for (const parameter of listOf(thing.parameters)) {
      data[parameter.key] = parameter.value;
      if (!parameters.has(parameter.key)) parameters.set(parameter.key, parameter);
    }
    thing_name_list[thing.id] = thing.name;
    latest_parameter_data.push({
      thing_id: thing.id,
      time: numberOf(thing.last_data_received_time) || 0,
      type: "raw",
      data,
    });
  }

  return {
    all_thing_ids: things.map(({ id }) => id),
    things_list: things.map(list),
    thing_name_list,
    latest_parameter_data,
    ...buildCategoryTree(listOf(reply?.things_categories), isTopLevel),
    data_aggregation_allowed_intervals: labelIntervals(listOf(reply?.data_aggregation_allowed_intervals)),
    param_key_data: [...parameters.keys()],
    param_data: [...parameters.values()],
  };
}

export const processThingsList = (reply?: ThingsListResponse | null): ThingsDigest =>
  digestThings(reply, listed, ({ parent_id }) => Number(parent_id) === 0);

/** The same with each thing's configuration in `things_list`. */
export const prepareThingsListData = (reply?: ThingsListResponse | null): ThingsDigest =>
  digestThings(
    reply,
    (thing) => ({ ...listed(thing), thing_details: thing.thing_details }),
    ({ parent_id }) => parent_id === 0,
  );
