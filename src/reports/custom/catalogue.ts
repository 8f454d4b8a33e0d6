import { uniq, uniqBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { AggregationPeriod, type Thing, type ThingCategory, type ThingParameter } from "@/data/records";
import { sortParamsByOrder, thingsByIds } from "@/data/things";
import { namedApart, withNumbers } from "@/kit/controls/options";
import { plainText } from "@/kit/text/markup";
import type { DataFormat, ReportScope } from "./options";

/** All that a parameter report can be made of. */
export interface Catalogue {
  things: Thing[];
  /** Their names and intervals. */
  things_categories: ThingCategory[];
  /** The order of their parameters. */
  applicationThings: ThingCategory[];
}

export interface Option<Value> {
  label: string;
  value: Value;
}

const withoutAqi = new Set([11_719, 11_722, 11_723, 11_724]);

export const dropAqiParameter = (things: readonly Thing[]): Thing[] =>
  things.map((thing) =>
    withoutAqi.has(thing.id)
      ? { ...thing, parameters: listOf(thing.parameters).filter(({ key }) => key !== "aqi") }
      : thing,
  );

export const getCategoryOptions = ({ things, things_categories }: Catalogue): Option<number>[] =>
  uniq(things.map(({ category }) => category))
    .sort((one, other) => one - other)
    .map((value) => ({
      value,
      label: things_categories.find(({ id }) => id === value)?.name ?? `Type ${value}`,
    }));

/** By name. */
export const getCategoryThingOptions = (
  { things }: Catalogue,
  category: number | undefined,
): Option<number>[] =>
  namedApart(things.filter((thing) => thing.category === category)).sort(
    (one, other) => Number(one.label > other.label) - Number(one.label < other.label),
  );

/** The first five things of a category, or of the first category. */
export function getDefaultThingSelection(
  catalogue: Catalogue,
  pcategory = getCategoryOptions(catalogue)[0]?.value,
) {
  const first = getCategoryThingOptions(catalogue, pcategory).slice(0, 5);
  return { pcategory, device_id_list: first.map(({ value }) => value) };
}

export function getCategoryAggIntervals({ things_categories }: Catalogue, category: number | undefined) {
  const intervals = listOf(things_categories.find(({ id }) => id === category)?.agg_intervals);
  const { fifteenMinutes, hour, day } = AggregationPeriod;
  return intervals.length > 0 ? (intervals as AggregationPeriod[]) : [fifteenMinutes, hour, day];
}

/** Those of the ids that are known, in the order of the ids, and named as they were offered. */
export function thingsOf({ things }: Catalogue, ids: readonly number[]) {
  const categories = new Set(thingsByIds(things, ids).map(({ category }) => category));
  return thingsByIds(withNumbers(things.filter(({ category }) => categories.has(category))), ids);
}

export const displayName = ({ name, key }: ThingParameter) => plainText(name ?? key);

type Asked = Pick<ReportScope, "pcategory" | "device_id_list"> & { dtype: DataFormat };

function optionsOf(
  catalogue: Catalogue,
  things: readonly Thing[],
  { pcategory, dtype }: Asked,
): Option<string>[] {
  const category = catalogue.applicationThings.find(({ id }) => id === pcategory);
  const parameters = uniqBy(
    things.flatMap((thing) => listOf(thing.parameters)),
    ({ key }) => key,
  );
  return sortParamsByOrder(category, parameters)
    .filter((parameter) => listOf(parameter.allowed_visualizations).includes(dtype))
    .map((parameter) => ({ label: displayName(parameter), value: parameter.key }));
}

/** What any of the chosen things can show in the data format. */
export function getTotalParamOptions(catalogue: Catalogue, asked: Asked) {
  const chosen = new Set(asked.device_id_list);
  const things = catalogue.things.filter(({ id }) => chosen.has(id));
  return optionsOf(catalogue, things, asked);
}

export const getThingWiseParamOptions = (catalogue: Catalogue, asked: Asked): Map<number, Option<string>[]> =>
  new Map(
    thingsOf(catalogue, asked.device_id_list).map((thing) => [
      thing.id,
      optionsOf(catalogue, [thing], asked),
    ]),
  );
