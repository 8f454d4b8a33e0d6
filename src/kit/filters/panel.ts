import type { RangePresets } from "@/data/time";
import type { AddressFilter } from "./address";
import { type FilterItem, type FilterOption, type FilterValue, isSet } from "./items";

/** A filter whose value stands in the page's address, in the bar, in the drawer, or in both. */
export interface GenericFilterItem extends FilterItem {
  /** Its name in the address. */
  url_name: string;
  /** Also "date_select" and "advance": an operator with what it compares with. */
  type?: string;
  /** Of "advance": "text", "number" or "select". */
  input_type?: string;
  /** "multiple" makes the value of such a select a list. */
  select_mode?: string;
  /** The operator can be chosen. */
  selectBefore?: boolean;
  before_options?: FilterOption[];
  /** Options and colours are read from the page at every drawing. */
  is_options_dynamic?: boolean;
  tagWiseData?: Record<string, { tag_name?: string; tag_color?: string } | undefined>;
  ranges?: RangePresets;
  /** The label shows only in the drawer. */
  no_outside_label?: boolean;
  /** Shown only in the bar. */
  is_outside_filter_drawer?: boolean;
  /** Shown only in the drawer. */
  is_inside_filter_drawer?: boolean;
}

/** How a page answers a changed filter. */
export interface PanelFilterAnswer {
  /** The values of all filters, after what the change clears. */
  selected_values: FilterValue[];
  /** New options by the filter's name. */
  total_options?: Partial<Record<string, FilterOption[]>>;
  /** Hidden filters by name; the others show. */
  hide_field?: Partial<Record<string, boolean>>;
}

export const isComparison = ({ type }: FilterItem) => type === "date_select" || type === "advance";

export const getPanelFilterData = (
  items: GenericFilterItem[],
  { total_options, hide_field }: Partial<PanelFilterAnswer>,
): GenericFilterItem[] =>
  items.map((item) => ({
    ...item,
    optionData: total_options?.[item.url_name] ?? item.optionData,
    hideField: hide_field ? hide_field[item.url_name] : item.hideField,
  }));

/** What the address says of the filters: nothing of those that choose nothing. */
export function addressFilters(
  items: GenericFilterItem[],
  values: FilterValue[],
  defaults: FilterValue[],
  search: string,
): AddressFilter[] {
  const chosen = items.flatMap((item, position) => {
    const value = values[position];
    if (!isSet(value) || defaults.includes(value)) return [];
    return [{ name: item.url_name, value: String(value), isComparison: isComparison(item) }];
  });
  return search ? [...chosen, { name: "search", value: search }] : chosen;
}
