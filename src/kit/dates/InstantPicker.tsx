import type { ComponentProps } from "react";
import { ClockPicker, formatOf, type Instant, toInstant, touchProps, useClock } from "./clock-picker";
import { usePickedInstant } from "./use-picked";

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
  const picked = usePickedInstant(shown, { ...rest, onChange, disabledDate });
  return (
    <ClockPicker
      {...touchProps}
      {...rest}
      {...picked}
      format={rest.format ?? formatOf(rest.picker, rest.showTime)}
      value={shown}
      disabledDate={disabledDate && ((clock) => disabledDate(toInstant(clock)!))}
      onOk={onOk && ((clock) => onOk(toInstant(clock)))}
    />
  );
}
