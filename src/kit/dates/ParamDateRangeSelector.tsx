import type { ReactNode } from "react";
import ArrowLeftOutlined from "@ant-design/icons/ArrowLeftOutlined";
import { endOf, type TimeRange } from "@/data/time";
import { InstantRangePicker } from "./InstantRangePicker";
import { CUSTOM } from "./range-choice";
import "./ParamDateRangeSelector.css";

export interface ParamDateRangeSelectorProps {
  paramRanges?: { value: string; title: ReactNode }[];
  /** Value of the chosen range; "custom" shows the calendar. */
  selected_param_date_range?: string;
  paramRangeChange?: (value: string) => void;
  /** The custom range in Unix seconds. */
  from_time?: number;
  upto_time?: number;
  /** Both ends were chosen. */
  onOk?: (range: TimeRange) => void;
  /** The calendar was opened or closed. */
  togglePicker?: () => void;
  customBackBtnClicked?: () => void;
}

const afterToday = (at: number) => at > endOf("day");

const CustomRange = (props: ParamDateRangeSelectorProps) => (
  <div className="custom-option-selector">
    <button
      type="button"
      className="gdv-pr-back"
      aria-label="Back to the ranges"
      onClick={() => props.customBackBtnClicked?.()}
    >
      <ArrowLeftOutlined />
    </button>
    <InstantRangePicker
      showTime={{ format: "HH:mm" }}
      format="DD-MM-YY, HH:mm"
      // Without icons, two dates with their times fit a phone of 360 px.
      separator="-"
      suffix={null}
      allowClear={false}
      disabledDate={afterToday}
      value={[props.from_time, props.upto_time]}
      onChange={(range) => range && props.onOk?.(range)}
      onOpenChange={() => props.togglePicker?.()}
    />
  </div>
);

/** The time range of a parameter's trend: a row of ranges, or a calendar in their place. */
export function ParamDateRangeSelector(props: ParamDateRangeSelectorProps) {
  const { paramRanges = [], selected_param_date_range: chosen, paramRangeChange } = props;
  return (
    <div className="gdv-param-range">
      <div className="gdv-pr-rs">
        {chosen === CUSTOM ? (
          <CustomRange {...props} />
        ) : (
          paramRanges.map(({ value, title }) => (
            <button
              key={value}
              type="button"
              className={value === chosen ? "gdv-pr-selected" : "gdv-pr"}
              aria-pressed={value === chosen}
              onClick={() => paramRangeChange?.(value)}
            >
              {title}
            </button>
          ))
        )}
      </div>
    </div>
  );
}
