import type { ReactNode } from "react";
import {
  rangeNow,
  type RangePickerSettings,
  type RangePresets,
  readPeriod,
  type TimeRange,
  tripRangePresets,
} from "@/data/time";
import { listOf } from "@/data/lenient";
import type { InstantRangePickerProps } from "@/kit/dates/InstantRangePicker";

export type FilterValue = string | number | null | undefined | (string | number)[];

export interface FilterOption {
  value: string | number;
  title?: string;
  disabled?: boolean;
}

/** One control of a filter bar. The page holds its value. */
export interface FilterItem {
  optionData?: FilterOption[];
  /** A list for `multiSelect`; of date items the text of a period (`periodText`). */
  selectValue?: FilterValue;
  /** "date": a range select; "range_picker": a range of months; everything else: a select. */
  type?: string;
  label?: ReactNode;
  placeholder?: string;
  multiSelect?: boolean;
  /** A single option is worth a select, too. */
  showSingleOption?: boolean;
  showSearch?: boolean;
  allowClear?: boolean;
  sorted?: boolean;
  /** What the options are, such as "device-type": names the number of chosen ones. */
  filterType?: string;
  className?: string;
  viewClassName?: string;
  /** "selectedLabel": the closed select shows this fixed label. */
  optionLabelProp?: string;
  selectedLabel?: ReactNode;
  disabled?: boolean;
  /** Its options are on their way: it stands there already, and can't be opened yet. */
  loading?: boolean;
  /** "Clear All Filters" doesn't count it. */
  allClearDisabled?: boolean;
  is_search_type?: boolean;
  hideField?: boolean;
  noDefaultValue?: boolean;
  datePickerConfig?: Partial<RangePickerSettings>;
  picker?: InstantRangePickerProps["picker"];
}

export const isSet = (value: FilterValue): boolean =>
  Array.isArray(value)
    ? value.length > 0
    : value !== null && value !== "" && !Number.isNaN(value ?? Number.NaN);

/** Whether "Clear All Filters" would take its value away. */
export const isClearable = (item: FilterItem): boolean => !item.allClearDisabled && isSet(item.selectValue);

export const chosenOf = (value: FilterValue): (string | number)[] => (Array.isArray(value) ? value : []);

/** What a select of several values shows: a page may hold a single one without a list. */
export const valuesOf = (value: FilterValue) => (isSet(value) ? ([value].flat() as (string | number)[]) : []);

/** A bar leaves out selects that leave nothing to choose. */
export function isWorthShowing({ optionData, showSingleOption, loading = false }: FilterItem): boolean {
  const options = listOf(optionData).length;
  return loading || options > 1 || (options === 1 && Boolean(showSingleOption));
}

/** What a select of several values shows in place of them: "2 Device Type Selected". */
export function countText({ optionData, selectValue, filterType = "" }: FilterItem): string {
  const count = listOf(optionData).length === 1 ? 1 : chosenOf(selectValue).length;
  const words = filterType.split("-").map((word) => word.charAt(0).toUpperCase() + word.slice(1));
  return `${count} ${words.join(" ")} Selected`;
}

/** What date items offer where nothing else is said. */
export const usualRanges: RangePresets = tripRangePresets.trips.ranges;

/** What a date item's value means now; nothing for what is no period. Keep the value: its days move on. */
export const readRange = (value: FilterValue, ranges = usualRanges): TimeRange | undefined =>
  rangeNow(readPeriod(value, ranges), ranges);

export const asFilterOption = <Entry extends { id: unknown; name?: unknown }>(
  entry: Entry,
): { value: Entry["id"]; title: Entry["name"] } => ({ value: entry.id, title: entry.name });

/** A select that can be emptied again. */
export const selectItem = (
  placeholder: string,
  optionData: FilterOption[],
  more?: FilterItem,
): FilterItem => ({
  placeholder,
  optionData,
  allowClear: true,
  ...more,
});

/** Whether an id passes a filter that may be empty. */
export const fits = (wanted: number | undefined, id: unknown) =>
  wanted === undefined || Number(id) === wanted;
