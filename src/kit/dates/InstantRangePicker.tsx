import type { ComponentProps } from "react";
import type { Dayjs } from "dayjs";
import { wallClock } from "@/data/time/zone";
import { ClockPicker, type Instant, toClock, toInstant } from "./clockPicker";

type ClockProps = ComponentProps<typeof ClockPicker.RangePicker>;
export type InstantRange = [from: number, upto: number];

export interface InstantRangePickerProps extends Omit<
  ClockProps,
  "value" | "defaultValue" | "onChange" | "onOk" | "disabledDate" | "presets"
> {
  /** Unix seconds. */
  value?: [Instant, Instant] | null;
  /** Nothing when the range is cleared. */
  onChange?: (range: InstantRange | undefined) => void;
  onOk?: (range: InstantRange) => void;
  disabledDate?: (at: number) => boolean;
  /** Ranges to choose by name. */
  presets?: Record<string, InstantRange>;
}

const presetsOf = (presets: Record<string, InstantRange>) =>
  Object.entries(presets).map(([label, [from, upto]]) => ({
    label,
    value: [wallClock(from), wallClock(upto)] as [Dayjs, Dayjs],
  }));

/** A date range, with `showTime` also of times, in the user's zone. */
export function InstantRangePicker(props: InstantRangePickerProps) {
  const { value, onChange, onOk, disabledDate, presets, ...rest } = props;
  return (
    <ClockPicker.RangePicker
      {...rest}
      value={value && [toClock(value[0]), toClock(value[1])]}
      presets={presets && presetsOf(presets)}
      disabledDate={disabledDate && ((clock) => disabledDate(toInstant(clock)!))}
      onChange={(clocks) => {
        const [from, upto] = [toInstant(clocks?.[0]), toInstant(clocks?.[1])];
        onChange?.(from === undefined || upto === undefined ? undefined : [from, upto]);
      }}
      onOk={(clocks) => {
        const [from, upto] = [toInstant(clocks?.[0]), toInstant(clocks?.[1])];
        if (from !== undefined && upto !== undefined) onOk?.([from, upto]);
      }}
    />
  );
}
