import { isEmptyObject } from "es-toolkit";
import {
  addTime,
  now,
  type RangePickerSettings,
  type RangePresets,
  startOf,
  type TimeRange,
} from "@/data/time";
import { classes } from "@/kit/controls/classes";
import { InstantPicker, type InstantPickerProps } from "./InstantPicker";
import { InstantRangePicker, type InstantRangePickerProps } from "./InstantRangePicker";
import { pickerSettings } from "./picker-settings";

interface Names {
  dropdownClassName?: string;
  showToday?: boolean;
}

interface Configured {
  config?: Omit<Partial<RangePickerSettings>, "placeholder"> & {
    placeholder?: string | [string, string];
    /** Named ranges; when it gives none, three of the last days. */
    ranges?: RangePresets;
    showToday?: boolean | 0;
  };
  /** "rounded". */
  style_type?: string;
  allowClear?: boolean;
  dropdownClassName?: string;
  onOpenChange?: (open: boolean) => void;
}

export type AntRangePickerProps =
  | ({ type: "range_picker" } & InstantRangePickerProps & Names)
  | ({ type: "date_picker_default" } & InstantPickerProps & Names)
  | ({ type: "date_picker" } & Configured & Pick<InstantPickerProps, "value" | "onChange" | "onOk">)
  | ({ type?: undefined } & Configured & Pick<InstantRangePickerProps, "value" | "onChange" | "onOk">);

const untilNow = (days: number): TimeRange => [startOf("day", addTime(now(), -days, "day")), now()];

const recentDays: RangePresets = () => ({
  "Last 24 Hour": untilNow(1),
  "Last 7 Days": untilNow(7),
  "Last 30 Days": untilNow(30),
});

function inPickerWords<Props extends Names>({ dropdownClassName, showToday, ...rest }: Props) {
  return {
    ...(showToday !== undefined && { showNow: showToday }),
    ...(dropdownClassName && { classNames: { popup: { root: dropdownClassName } } }),
    ...rest,
  };
}

/** A page's date or date-range picker: from one `config` record, or with the pickers' own props. */
export function AntRangePicker(props: AntRangePickerProps) {
  if (props.type === "range_picker") {
    const { type: _type, ...rest } = props;
    return <InstantRangePicker {...inPickerWords(rest)} />;
  }
  if (props.type === "date_picker_default") {
    const { type: _type, ...rest } = props;
    return <InstantPicker {...inPickerWords(rest)} />;
  }
  const { config = {}, style_type, allowClear = false, dropdownClassName, onOpenChange } = props;
  const { ranges, showToday, placeholder, ...settings } = config;
  const shared = {
    ...pickerSettings(settings),
    className: classes(style_type === "rounded" && "rounded-style"),
    classNames: { popup: { root: dropdownClassName } },
    allowClear,
    onOpenChange,
  };
  if (props.type === "date_picker") {
    const { separator: _separator, zone: _zone, ...single } = shared;
    return (
      <InstantPicker
        {...single}
        placeholder={String(placeholder ?? "")}
        showNow={showToday !== false && showToday !== 0}
        value={props.value}
        onChange={props.onChange}
        onOk={props.onOk}
      />
    );
  }
  return (
    <InstantRangePicker
      {...shared}
      placeholder={Array.isArray(placeholder) ? placeholder : undefined}
      presets={ranges && isEmptyObject(ranges()) ? recentDays : ranges}
      value={props.value}
      onChange={props.onChange}
      onOk={props.onOk}
    />
  );
}
