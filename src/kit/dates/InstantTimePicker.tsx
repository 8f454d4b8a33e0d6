import type { ComponentProps } from "react";
import { ClockPicker, type Instant, toInstant, touchProps, useClock } from "./clock-picker";

type ClockProps = ComponentProps<typeof ClockPicker.TimePicker>;

export interface InstantTimePickerProps extends Omit<
  ClockProps,
  "value" | "defaultValue" | "onChange" | "multiple"
> {
  /** Unix seconds; the day that it falls on is kept. */
  value?: Instant;
  /** Called when the user has confirmed the time. */
  onChange?: (at: number | undefined) => void;
}

/** A time of day in the user's zone. */
export const InstantTimePicker = ({ value, onChange, ...rest }: InstantTimePickerProps) => (
  <ClockPicker.TimePicker
    {...touchProps}
    {...rest}
    value={useClock(value)}
    onChange={(clock) => onChange?.(toInstant(clock))}
  />
);
