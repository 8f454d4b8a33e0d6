import { type ChosenPeriod, rangePickerDefaults, type RangePresets } from "@/data/time";
import { PeriodSelect } from "@/kit/dates/PeriodSelect";
import { DEVICE_ZONE } from "../shared/states";
import { debugPresets, isAfterDeviceDay } from "./windows";

interface Props {
  presets?: RangePresets;
  /** Without one, the first preset. */
  period?: ChosenPeriod;
  /** A picked range holds its days whole. */
  onChange(period: ChosenPeriod): void;
}

const config = { ...rangePickerDefaults, zone: DEVICE_ZONE, disabledDate: isAfterDeviceDay };

export const WindowSelect = ({ presets = debugPresets, period, onChange }: Props) => (
  <PeriodSelect
    style_type="dotted"
    ranges={presets}
    config={config}
    period={period ?? Object.keys(presets())[0]}
    onChange={(chosen) => chosen && onChange(chosen)}
  />
);
