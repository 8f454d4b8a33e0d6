import type { ComponentProps } from "react";
import {
  type ClockPicker,
  clockPickerOf,
  formatOf,
  type Instant,
  toInstant,
  touchProps,
  useClock,
} from "./clock-picker";
import { usePickedInstant } from "./use-picked";

type ClockProps = ComponentProps<typeof ClockPicker>;

export interface InstantPickerProps extends Omit<
  ClockProps,
  "value" | "defaultValue" | "onChange" | "onOk" | "disabledDate" | "multiple"
> {
  /** Unix seconds. */
  value?: Instant;
  /** Whose clock it shows; the user's own without it. */
  zone?: string;
  onChange?: (at: number | undefined) => void;
  onOk?: (at: number | undefined) => void;
  disabledDate?: (at: number) => boolean;
}

/** A date picker, with `showTime` also of the time. */
export function InstantPicker({ value, zone, onChange, onOk, disabledDate, ...rest }: InstantPickerProps) {
  const shown = useClock(value, zone);
  const picked = usePickedInstant(shown, { ...rest, zone, onChange, disabledDate });
  const Picker = clockPickerOf(zone);
  return (
    // oxlint-disable-next-line react/static-components -- made once for each zone
    <Picker
      {...touchProps}
      {...rest}
      {...picked}
      format={rest.format ?? formatOf(rest.picker, rest.showTime)}
      value={shown}
      disabledDate={disabledDate && ((clock) => disabledDate(toInstant(clock, zone)!))}
      onOk={onOk && ((clock) => onOk(toInstant(clock, zone)))}
    />
  );
}
