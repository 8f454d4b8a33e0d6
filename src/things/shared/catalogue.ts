import { listOf } from "@/data/lenient";
import type { ParameterDetail, ParameterEntry, ThingCategory } from "@/data/records";
import { plainText } from "@/kit/text/markup";

export const groups = ["general", "fault"] as const;
export type Group = (typeof groups)[number];
export type ByGroup<Value> = Record<Group, Value>;

export const byGroup = <Value>(make: (group: Group) => Value): ByGroup<Value> => ({
  general: make("general"),
  fault: make("fault"),
});

export type Parameter = ParameterDetail & { destination_key: string };

/** The parameters that the things of a category can have, each list in the category's order. */
export interface Catalogue extends ByGroup<Parameter[]> {
  derived: Parameter[];
  position: Parameter[];
  byKey: ReadonlyMap<string, Parameter>;
}

export const keysOf = (parameters: readonly { destination_key: string }[]) =>
  parameters.map(({ destination_key }) => destination_key);

const isPosition = ({ destination_key }: Parameter) => ["lat", "long"].includes(destination_key);

/** With `positionIsGeneral`, lat and long are also ticked like any other parameter. */
export function catalogueOf(
  category?: Pick<ThingCategory, "parameter_details">,
  positionIsGeneral = false,
): Catalogue {
  const all = listOf(category?.parameter_details).map((one) => ({
    ...one,
    destination_key: one.destination_key ?? one.key,
  }));
  const read = all.filter(({ source }) => source !== "derived_optional");
  return {
    general: read.filter((one) => one.type !== "fault" && (positionIsGeneral || !isPosition(one))),
    fault: read.filter(({ type }) => type === "fault"),
    derived: all.filter(({ source }) => source === "derived_optional"),
    position: all.filter(isPosition),
    byKey: new Map(all.map((one) => [one.destination_key, one])),
  };
}

/** Those of some keys that the catalogue has in each group, in its order. */
export const knownKeys = (catalogue: Catalogue, keys: (group: Group) => readonly string[] | undefined) =>
  byGroup((group) => {
    const wanted = new Set(keys(group));
    return keysOf(catalogue[group]).filter((key) => wanted.has(key));
  });

export const listCheckedParams = ({ general, fault }: ByGroup<string[]>) => [...general, ...fault];

export const NOTHING_TICKED = "Please select atleast one parameter for each device";

export const parameterName = ({ byKey }: Catalogue, key: string) => plainText(byKey.get(key)?.name || key);

/** The derived parameters whose sources are all among the general keys of one device. */
export const derivedFrom = ({ derived }: Catalogue, general: readonly string[]) =>
  general.length === 0
    ? []
    : derived.filter(({ derived_from }) => [derived_from ?? []].flat().every((key) => general.includes(key)));

/** How a parameter enters a configuration. */
export const entryOf = (parameter: Parameter, isActive: boolean): ParameterEntry => ({
  ...parameter,
  source_unit: parameter.default_unit,
  destination_unit: parameter.default_unit,
  is_active: isActive ? 1 : 0,
});

/** The same without a state, and with only what the pages that work by device send. */
export const plainEntryOf = (parameter: Parameter): ParameterEntry => ({
  source_key: parameter.source_key,
  destination_key: parameter.destination_key,
  name: parameter.name,
  source_unit: parameter.default_unit,
  destination_unit: parameter.default_unit,
  type: parameter.type,
  data_type: parameter.data_type,
  allowed_visualizations: parameter.allowed_visualizations,
});
