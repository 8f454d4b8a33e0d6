import { type ComponentProps, useState } from "react";
import type { Dayjs } from "dayjs";
import { now } from "@/data/time";
import { clearable } from "@/kit/controls/clearable";
import { type ClockPicker, clockPickerOf, formatOf, type Instant, toInstant, useClock } from "./clock-picker";
import { PickerFrame, typedProps } from "./PickerFrame";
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
  /** Where the calendar of an empty field opens if today is barred: a period's end is looked for from its start on. */
  opensAt?: Instant;
  onChange?: (at: number | undefined) => void;
  onOk?: (at: number | undefined) => void;
  disabledDate?: (at: number) => boolean;
  /** The page says itself what is wrong with a date that the calendar doesn't offer. */
  takesAnyDate?: boolean;
}

/** A date picker, with `showTime` also of the time. */
export function InstantPicker(props: InstantPickerProps) {
  const { value, zone, opensAt, onChange, onOk, disabledDate, takesAnyDate, ...rest } = props;
  const { showTime } = rest;
  const shown = useClock(value, zone);
  const first = useClock(!shown && disabledDate?.(now()) ? opensAt : undefined, zone);
  // While it is told where to open, the calendar follows neither typing nor arrow keys.
  const [isMoved, setMoved] = useState(false);
  const picked = usePickedInstant(shown, {
    ...rest,
    zone,
    onChange,
    disabledDate: takesAnyDate ? undefined : disabledDate,
  });
  const Picker = clockPickerOf(zone);
  const isBarred = disabledDate && ((clock: Dayjs) => disabledDate(toInstant(clock, zone)!));
  const format = rest.format ?? formatOf(rest.picker, showTime);
  const firstTime = typeof showTime === "object" ? showTime.defaultOpenValue : undefined;
  return (
    <PickerFrame
      picked={picked}
      format={format}
      clocks={[shown ?? firstTime]}
      zone={zone}
      isBarred={takesAnyDate ? undefined : isBarred}
    >
      {/* oxlint-disable-next-line react/static-components -- made once for each zone */}
      <Picker
        {...typedProps}
        {...rest}
        {...picked.props}
        allowClear={clearable(rest.allowClear ?? true)}
        format={format}
        value={shown}
        defaultPickerValue={(!isMoved && first) || undefined}
        onCalendarChange={(clock) => {
          setMoved(true);
          picked.props.onCalendarChange(clock);
        }}
        onOpenChange={(isOpening) => {
          if (!isOpening) setMoved(false);
          picked.props.onOpenChange(isOpening);
        }}
        disabledDate={isBarred}
        onOk={onOk && ((clock) => onOk(toInstant(clock, zone)))}
      />
    </PickerFrame>
  );
}
