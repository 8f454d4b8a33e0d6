import type { ComponentProps } from "react";
import { ClockPicker, type Instant, touchProps, useClock } from "./clock-picker";
import { usePickedInstant } from "./use-picked";

type ClockProps = ComponentProps<typeof ClockPicker.TimePicker>;

export interface InstantTimePickerProps extends Omit<
  ClockProps,
  "value" | "defaultValue" | "onChange" | "multiple"
> {
  /** Unix seconds; the day that it falls on is kept. */
  value?: Instant;
  onChange?: (at: number | undefined) => void;
}

/** A time of day in the user's zone. */
export function InstantTimePicker({ value, onChange, ...rest }: InstantTimePickerProps) {
  const shown = useClock(value);
  const picked = usePickedInstant(shown, { ...rest, disabledDate: undefined, onChange });
  return <ClockPicker.TimePicker {...touchProps} {...rest} {...picked} value={shown} />;
}
