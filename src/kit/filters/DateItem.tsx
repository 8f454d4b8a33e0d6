import { useState } from "react";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import type { RangePickerSettings, RangePresets } from "@/data/time";
import { SelectWithRangepicker } from "@/kit/dates/SelectWithRangepicker";
import { type FilterItem, type FilterValue, readRange } from "./items";

interface Props {
  item: FilterItem;
  ranges?: RangePresets;
  config?: Partial<RangePickerSettings>;
  disabled?: boolean;
  onChange: (value: string) => void;
}

const rangeText = (value: FilterValue) => String(readRange(value) ?? "");

/** The range select of a filter. It starts anew when the page sets another range than the user chose. */
export function DateItem({ item, ranges, config, disabled, onChange }: Props) {
  const given = rangeText(item.selectValue);
  const [shown, setShown] = useState({ range: given, count: 0 });
  if (shown.range !== given) setShown({ range: given, count: shown.count + 1 });
  const [from, upto] = readRange(item.selectValue) ?? [];
  return (
    <SelectWithRangepicker
      key={shown.count}
      fromTime={from}
      uptoTime={upto}
      ranges={ranges}
      config={config}
      noDefaultValue={item.noDefaultValue}
      allowClear={item.allowClear}
      showSearch={item.showSearch}
      filterIcon={<FilterOutlined className="filter-icon" />}
      filterClassName="filter-drop no-filter-icon"
      is_all_disabled={disabled}
      onRangeChange={(range) => {
        const value = range.join("-");
        setShown(({ count }) => ({ range: rangeText(value), count }));
        onChange(value);
      }}
    />
  );
}
