import type { RangePresets } from "@/data/time";
import type { AddressFilter } from "./address";
import { type FilterItem, type FilterOption, type FilterValue, isSet } from "./items";

/** A filter whose value stands in the page's address, in the bar, in the drawer, or in both. */
export interface GenericFilterItem extends FilterItem {
  /** Its name in the address. */
  url_name: string;
  /** Filters whose choices depend on this one, and are emptied when it changes. */
  clears?: readonly string[];
  /** Also "date_select" and "advance": an operator with what it compares with. */
  type?: string;
  /** Of "advance": "text", "number" or "select". */
  input_type?: string;
  /** "multiple" makes the value of such a select a list. */
  select_mode?: string;
  /** The operator can be chosen. */
  selectBefore?: boolean;
  before_options?: FilterOption[];
  tagWiseData?: Record<string, { tag_name?: string; tag_color?: string } | undefined>;
  ranges?: RangePresets;
  /** The label shows only in the drawer. */
  no_outside_label?: boolean;
  /** Shown only in the bar. */
  is_outside_filter_drawer?: boolean;
  /** Shown only in the drawer. */
  is_inside_filter_drawer?: boolean;
}

export const isComparison = ({ type }: FilterItem) => type === "date_select" || type === "advance";

/** What the address says of the filters: nothing of those that choose nothing. */
export const addressFilters = (items: GenericFilterItem[], defaults: FilterValue[]): AddressFilter[] =>
  items
    .filter(({ selectValue }) => isSet(selectValue) && !defaults.includes(selectValue))
    .map((item) => ({
      name: item.url_name,
      value: String(item.selectValue),
      isComparison: isComparison(item),
    }));

/** The filters after a choice in one of them. */
export function withChoice(
  items: GenericFilterItem[],
  { url_name, clears = [] }: GenericFilterItem,
  value: FilterValue,
): GenericFilterItem[] {
  return items.map((item) => {
    if (item.url_name === url_name) return { ...item, selectValue: value };
    return clears.includes(item.url_name) ? { ...item, selectValue: undefined } : item;
  });
}
