import { numberOf } from "@/data/lenient";
import { ThingCategoryId, type Thing, type ThingCategory } from "@/data/records";
import type { DialTable } from "./builder";
import { upTo } from "./standard";

interface CategoryTable extends DialTable {
  counters: string[];
  large: string[];
}

/** The dials and counters that a thing's category lists; a flow meter's own greatest flow goes before their scales. */
export function categoryTable(thing: Thing, category: ThingCategory | undefined): CategoryTable {
  const entries = (category?.pages?.real_time || []).filter(
    ({ visualization }) => visualization === "meter" || visualization === "flip",
  );
  const rate = thing.category === ThingCategoryId.flowMeter && numberOf(thing.thing_details?.max_flow_rate);
  return {
    lines: entries.map(({ key, min_value, max_value, ranges, phase_values }) => ({
      key,
      min: min_value,
      max: max_value,
      limit: ranges,
      phases: phase_values,
      isSigned: true,
      ...(rate ? upTo(rate + rate / 10, rate) : {}),
    })),
    counters: entries.filter(({ visualization }) => visualization === "flip").map(({ key }) => key),
    large: entries.filter(({ type }) => type === "large").map(({ key }) => key),
  };
}
