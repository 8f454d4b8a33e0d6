import { isPellmoraThing, isPellmoraVendor } from "@/data/categories";
import { listOf, numberOf } from "@/data/lenient";
import { getParamDisplayName } from "@/data/parameters";
import {
  ThingCategoryId as Category,
  type AlertRule,
  type Thing,
  type ThingCategory,
  type ThingParameter,
} from "@/data/records";
import { sortParamsByOrder } from "@/data/things";
import { plainUnit } from "@/kit/text/plain-unit";
import { preferredKeys } from "../readings";
import type { TrendParameter } from "./trend";

const AVAILABILITY = "data_availability";

/** The parameters that a thing shows graphs of, in the order of the list. */
export function offeredParameters(
  thing: Thing,
  categories: readonly ThingCategory[],
  /** The categories with the platform's order of their parameters. */
  catalogue: readonly ThingCategory[],
  vendor_id: number | undefined,
): ThingParameter[] {
  const isOfThing = ({ id }: ThingCategory) => id === thing.category;
  const sorted = sortParamsByOrder(catalogue.find(isOfThing), listOf(thing.parameters));
  const isOfBrand = thing.category === Category.aaqmsStation && isPellmoraVendor(vendor_id);
  const first = isOfBrand ? undefined : preferredKeys[thing.category];
  if (first) {
    const placeOf = ({ key }: ThingParameter) => (first.includes(key) ? first.indexOf(key) : first.length);
    return sorted
      .filter(({ key }) => key !== AVAILABILITY)
      .sort((one, other) => placeOf(one) - placeOf(other));
  }
  const page = categories.find(isOfThing)?.pages?.detailed_view;
  const listed = page ? page.parameter_trend?.parameters : undefined;
  return sorted.filter(({ key }) => (listed?.length ? listed.includes(key) : key !== AVAILABILITY));
}

/** The platform judges these stations by averages over fifteen minutes. */
export const countsQuarterHours = ({ category }: Thing, vendor_id: number | undefined) =>
  category === Category.cemsStation ||
  category === Category.eqmsStation ||
  category === Category.flowMeter ||
  (category === Category.aaqmsStation && !isPellmoraVendor(vendor_id));

function limitOf(rules: readonly AlertRule[], key: string, name: "ul_danger" | "ll_danger") {
  return rules
    .filter(({ is_active, tags }) => is_active && tags?.includes(key) && tags.includes("Danger"))
    .map(({ rule_data }) => numberOf(rule_data?.[name]))
    .find((limit) => !Number.isNaN(limit));
}

/** Parameters with the names, units and limits that people read. */
export function describeParameters(
  thing: Thing,
  parameters: readonly ThingParameter[],
  rules: readonly AlertRule[],
  vendor_id: number | undefined,
): TrendParameter[] {
  const hasOwnNames = isPellmoraThing(thing.category, vendor_id);
  return parameters.map(({ key, name, unit = "" }) => {
    const upper = limitOf(rules, key, "ul_danger");
    // Only water is too sour and too alkaline.
    const lower = key === "ph" ? limitOf(rules, key, "ll_danger") : undefined;
    return {
      key,
      name: (!hasOwnNames && getParamDisplayName(key, parameters)) || name,
      unit: plainUnit(unit),
      upper,
      lower,
      threshold: [lower, upper].filter((limit) => limit !== undefined).join("-") || undefined,
    };
  });
}
