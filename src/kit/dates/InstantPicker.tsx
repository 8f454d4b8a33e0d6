import type { ComponentProps } from "react";
import { ClockPicker, formatOf, type Instant, toInstant, touchProps, useClock } from "./clock-picker";

type ClockProps = ComponentProps<typeof ClockPicker>;

export interface InstantPickerProps extends Omit<
  ClockProps,
  "value" | "defaultValue" | "onChange" | "onOk" | "disabledDate" | "multiple"
> {
  /** Unix seconds. */
  value?: Instant;
  onChange?: (at: number | undefined) => void;
  onOk?: (at: number | undefined) => void;
  disabledDate?: (at: number) => boolean;
}

/** A date picker, with `showTime` also of the time, in the user's zone. */
export function InstantPicker({ value, onChange, onOk, disabledDate, ...rest }: InstantPickerProps) {
  const shown = useClock(value);
  return (
    <ClockPicker
      {...touchProps}
      {...rest}
      format={rest.format ?? formatOf(rest.picker, rest.showTime)}
      value={shown}
      disabledDate={disabledDate && ((clock) => disabledDate(toInstant(clock)!))}
      onChange={(clock) => onChange?.(toInstant(clock))}
      onOk={onOk && ((clock) => onOk(toInstant(clock)))}
    />
  );
}
