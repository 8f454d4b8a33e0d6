import type { ReactNode } from "react";
import ClearOutlined from "@ant-design/icons/ClearOutlined";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import { listOf } from "@/data/lenient";
import type { RangePickerSettings, RangePresets, TimeRange } from "@/data/time";
import { classes } from "@/kit/controls/classes";
import { SearchInput, type SearchInputProps } from "@/kit/controls/SearchInput";
import { InstantRangePicker, type InstantRangePickerProps } from "@/kit/dates/InstantRangePicker";
import { DateItem } from "./DateItem";
import { FilterField } from "./FilterField";
import { type FilterRadio, FilterRadioRow } from "./FilterRadioRow";
import { ItemChips } from "./ItemChips";
import { ItemSelect } from "./ItemSelect";
import { type FilterItem, type FilterValue, isClearable, isWorthShowing, readRange } from "./items";
import { SuggestBox, type SuggestBoxProps } from "./SuggestBox";
import "./FilterSelectWithSearch.css";

export type { FilterItem, FilterValue } from "./items";

export interface RangePickerConfig {
  datePickerConfig?: Partial<RangePickerSettings>;
  ranges?: RangePresets;
}

export interface FilterSelectWithSearchProps {
  filterData?: FilterItem[];
  /** The position is the item's in `filterData`. */
  applyFilterSelect?(value: FilterValue, position: number): void;
  /** Settings and presets of all date items. */
  rangePickerConfig?: RangePickerConfig;
  searchObject?: Omit<SearchInputProps, "onSearch">;
  onSearch?: (text: string) => void;
  searchDropdownObject?: Omit<SuggestBoxProps, "onChange">;
  onSearchDropdown?: (text: string) => void;
  filterRadioObject?: FilterRadio;
  onRadioChange?(value: string | number): void;
  /** A range of months beside the items. */
  datePickerConfig?: {
    picker?: InstantRangePickerProps["picker"];
    onChange?: (range: TimeRange | undefined) => void;
  };
  isClear?: boolean;
  clearAllFilter?: () => void;
  is_all_disabled?: boolean;
  backgroundWhite?: boolean;
  noSpaceForFilterTag?: boolean;
}

function drawItem(item: FilterItem, position: number, bar: FilterSelectWithSearchProps): ReactNode {
  const report = (value: FilterValue) => bar.applyFilterSelect?.(value, position);
  if (item.type === "date") {
    if (item.hideField) return null;
    const { datePickerConfig = item.datePickerConfig, ranges } = bar.rangePickerConfig ?? {};
    return (
      <DateItem
        item={item}
        ranges={ranges}
        config={datePickerConfig}
        disabled={bar.is_all_disabled}
        onChange={report}
      />
    );
  }
  if (item.type === "range_picker") {
    return (
      <InstantRangePicker
        picker={item.picker ?? "month"}
        value={readRange(item.selectValue)}
        disabled={bar.is_all_disabled}
        onChange={(range) => report(range?.join("-") ?? "")}
      />
    );
  }
  if (!isWorthShowing(item)) return null;
  return <ItemSelect item={item} disabled={bar.is_all_disabled} onChange={report} />;
}

function canClear({ filterData, searchObject, searchDropdownObject }: FilterSelectWithSearchProps): boolean {
  return Boolean(searchObject?.value || searchDropdownObject?.value) || listOf(filterData).some(isClearable);
}

/** A bar of filters. It holds no values: the page does, and hears of every change. */
export function FilterSelectWithSearch(bar: FilterSelectWithSearchProps) {
  const { datePickerConfig, searchObject, searchDropdownObject, is_all_disabled: disabled } = bar;
  const items = bar.filterData ?? [];
  // Positions count every item, shown or not.
  const fields = items.map((item, position) => ({
    item,
    control: drawItem(item, position, bar),
  }));
  const shown = fields.filter(({ control }) => control);
  const hasLabels = shown.some(({ item }) => item.label);
  return (
    <div className={classes("search-filter-component", bar.backgroundWhite && "sfc-back-fff")}>
      <div className={classes("filter-with-search-container", hasLabels && "filter-box-align-end")}>
        {(shown.length > 0 || datePickerConfig) && (
          <div className={classes("select-filter-wrapper", hasLabels && "filter-align-end")}>
            {fields.map(
              ({ item, control }, position) =>
                control && (
                  // Items are told apart by their place alone, as are their values.
                  // oxlint-disable-next-line react/no-array-index-key
                  <FilterField key={position} item={item}>
                    {control}
                  </FilterField>
                ),
            )}
            {datePickerConfig && (
              <div className="select-range-picker-wrapper">
                <InstantRangePicker
                  picker={datePickerConfig.picker ?? "month"}
                  disabled={disabled}
                  onChange={datePickerConfig.onChange}
                />
              </div>
            )}
          </div>
        )}
        {searchObject && (
          <div className="search-wrapper">
            <SearchInput
              key={searchObject.placeholder}
              prefix={<SearchOutlined />}
              {...searchObject}
              disabled={searchObject.disabled || disabled}
              onSearch={bar.onSearch}
            />
          </div>
        )}
        {searchDropdownObject && (
          <div className="search-dropdown-wrapper">
            <SuggestBox
              {...searchDropdownObject}
              disabled={searchDropdownObject.disabled || disabled}
              onChange={(text) => bar.onSearchDropdown?.(text)}
            />
          </div>
        )}
        <FilterRadioRow {...bar.filterRadioObject} disabled={disabled} onChange={bar.onRadioChange} />
        {bar.isClear && canClear(bar) && (
          <button
            type="button"
            className={classes("klvr-button-link clear-all-container", disabled && "disabled")}
            disabled={disabled}
            onClick={() => bar.clearAllFilter?.()}
          >
            <ClearOutlined /> Clear All Filters
          </button>
        )}
      </div>
      <ItemChips
        items={items}
        isShown={isWorthShowing}
        isFixed={({ optionData }) => disabled || listOf(optionData).length === 1}
        noSpace={bar.noSpaceForFilterTag}
        onChange={bar.applyFilterSelect}
      />
    </div>
  );
}
