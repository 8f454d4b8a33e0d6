import FilterOutlined from "@ant-design/icons/FilterOutlined";
import { periodText, type RangePickerSettings, type RangePresets, readPeriod } from "@/data/time";
import { PeriodSelect } from "@/kit/dates/PeriodSelect";
import { type FilterItem, usualRanges } from "./items";

interface Props {
  item: FilterItem;
  ranges?: RangePresets;
  config?: Partial<RangePickerSettings>;
  disabled?: boolean;
  onChange: (value: string) => void;
}

/** The range select of a filter. */
export const DateItem = ({ item, ranges = usualRanges, config, disabled, onChange }: Props) => (
  <PeriodSelect
    period={readPeriod(item.selectValue, ranges)}
    ranges={ranges}
    config={config}
    noDefaultValue={item.noDefaultValue}
    allowClear={item.allowClear}
    showSearch={item.showSearch}
    filterIcon={<FilterOutlined className="filter-icon" />}
    filterClassName="filter-drop no-filter-icon"
    is_all_disabled={disabled}
    onChange={(period) => onChange(periodText(period))}
  />
);
