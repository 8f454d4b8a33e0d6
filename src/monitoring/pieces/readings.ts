import { uniq } from "es-toolkit";
import { isPellmoraThing, isPellmoraVendor } from "@/data/categories";
import { parameterOf, readingText } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { LatestRow } from "@/data/live";
import { getParamDisplayName, getParamDisplayUnit } from "@/data/parameters";
import { ThingCategoryId as Category, type AlertRule, type Thing, type ThingCategory } from "@/data/records";

/** One live value as cards and lists show it. */
export interface PanelReading {
  key: string;
  /** Name and unit may hold markup. */
  name: string;
  unit: string;
  /** With two decimals, or "NA". */
  value: string;
  /** Address of the parameter's picture. */
  icon?: string;
  /** What the value may not leave, as text; empty without a limit. */
  threshold: string;
  isExceeded: boolean;
  /** What the pollutant counted in the newest hour, on the scale of the air-quality index. */
  index?: number;
}

/** Stations differ in what they measure: the parameters that matter most come first. */
export const preferredKeys: Record<number, string[] | undefined> = {
  [Category.cemsStation]: ["pm", "so2", "no", "no2", "nox", "co", "temp", "humid"],
  [Category.aaqmsStation]: ["pm2.5", "pm10", "so2", "no", "no2", "nox", "co"],
  [Category.eqmsStation]: ["ph", "bod", "cod", "flow", "tss", "totalizer"],
  [Category.ipCamera]: [],
  [Category.displayBoard]: [],
};
const MOST_READINGS = 8;

/** The parameters that the things of a category show, in order. */
export function realTimeKeysOf(
  category: ThingCategory,
  things: readonly Thing[],
  vendor_id: number | undefined,
): string[] {
  const { panel } = category.pages ?? {};
  const preferred = preferredKeys[category.id];
  const isOfBrand = category.id === Category.aaqmsStation && isPellmoraVendor(vendor_id);
  if (!preferred || isOfBrand) return (panel && panel.real_time_parameters?.map(({ key }) => key)) || [];
  const measured = uniq(
    things
      .filter((thing) => thing.category === category.id)
      .flatMap((thing) => thing.parameters?.map(({ key }) => key) ?? []),
  ).filter((key) => key !== "data_availability");
  return uniq([...preferred.filter((key) => measured.includes(key)), ...measured]).slice(0, MOST_READINGS);
}

type Limit = "ul_danger" | "ll_danger";

function limitOf(rules: readonly AlertRule[], key: string, limit: Limit): number | undefined {
  const limits = rules
    .filter(({ is_active, tags }) => is_active && tags?.includes(key) && tags.includes("Danger"))
    .map(({ rule_data }) => numberOf(rule_data?.[limit]));
  return limits.find((value) => !Number.isNaN(value));
}

function thresholdText(lower: number | undefined, upper: number | undefined): string {
  if (lower === undefined) return upper === undefined ? "" : String(upper);
  return upper === undefined ? `≥ ${lower}` : `${lower}-${upper}`;
}

/** A live value with its limits, by the rules that raise alerts of danger. */
export function buildRealTimeParam(
  key: string,
  thing: Thing,
  row: LatestRow,
  rules: readonly AlertRule[] = [],
  vendor_id?: number,
): PanelReading {
  const { name = key, unit = "", icon } = parameterOf(thing, key) ?? {};
  const isOfBrand = isPellmoraThing(thing.category, vendor_id);
  const upper = limitOf(rules, key, "ul_danger");
  const lower = key === "ph" ? limitOf(rules, key, "ll_danger") : undefined;
  const value = numberOf(row.data[key]);
  return {
    key,
    name: isOfBrand ? name : (getParamDisplayName(key, thing.parameters) ?? name),
    unit: isOfBrand ? unit : getParamDisplayUnit(unit),
    value: readingText(row.data[key]),
    icon,
    threshold: thresholdText(lower, upper),
    isExceeded: value > (upper ?? Infinity) || value < (lower ?? -Infinity),
  };
}
