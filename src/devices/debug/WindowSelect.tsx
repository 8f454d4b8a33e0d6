import { rangePickerDefaults, type RangePresets, type TimeRange } from "@/data/time";
import { SelectWithRangepicker } from "@/kit/dates/SelectWithRangepicker";
import { DEVICE_ZONE } from "../shared/states";
import { debugPresets, isAfterToday } from "./windows";

interface Props {
  presets?: RangePresets;
  /** What it begins with; without it, the first preset. */
  shown?: TimeRange;
  /** The preset that `shown` is. */
  name?: string;
  /** A picked range holds its days whole. */
  onChange(range: TimeRange): void;
}

const config = { ...rangePickerDefaults, zone: DEVICE_ZONE, disabledDate: isAfterToday };

export const WindowSelect = ({ presets = debugPresets, shown, name, onChange }: Props) => (
  <SelectWithRangepicker
    style_type="dotted"
    ranges={presets}
    config={config}
    fromTime={shown?.[0]}
    uptoTime={shown?.[1]}
    defaultSelectedValue={name}
    onRangeChange={(range) => range[0] !== undefined && onChange(range)}
  />
);
