import type { ComponentProps } from "react";
import { inZone, wallClock } from "@/data/time/zone";
import { clearable } from "@/kit/controls/clearable";
import { ClockPicker, type Instant, useClock } from "./clock-picker";
import { PickerFrame, typedProps } from "./PickerFrame";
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

/** The control kit gives a typed time today's date. */
function onDayOf(value: Instant, at: number | undefined) {
  if (!value || at === undefined) return at;
  const time = wallClock(at);
  return inZone(value, (day) => day.hour(time.hour()).minute(time.minute()).second(time.second()));
}

/** A time of day in the user's zone. */
export function InstantTimePicker({ value, onChange, ...rest }: InstantTimePickerProps) {
  const shown = useClock(value);
  const picked = usePickedInstant(shown, {
    ...rest,
    disabledDate: undefined,
    onChange: (at) => onChange?.(onDayOf(value, at)),
  });
  return (
    <PickerFrame
      picked={picked}
      format={rest.format ?? "HH:mm:ss"}
      clocks={[shown]}
      isBarred={(time) => rest.disabledTime?.(time).disabledHours?.().includes(time.hour()) ?? false}
    >
      <ClockPicker.TimePicker
        {...typedProps}
        {...rest}
        {...picked.props}
        allowClear={clearable(rest.allowClear ?? true)}
        value={shown}
      />
    </PickerFrame>
  );
}
