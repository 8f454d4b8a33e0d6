import { type ComponentProps, useMemo, useState } from "react";
import type { Dayjs } from "dayjs";
import { endOf, now, type RangePresets, startOf, type TimeRange } from "@/data/time";
import { wallClock } from "@/data/time/zone";
import { classes } from "@/kit/controls/classes";
import { clearable } from "@/kit/controls/clearable";
import { refuseEntry } from "@/kit/controls/refuse-entry";
import { ClockPicker, formatOf, type Instant, toInstant, useClock } from "./clock-picker";
import { PickerFrame, typedProps } from "./PickerFrame";
import { usePicked } from "./use-picked";

type ClockProps = ComponentProps<typeof ClockPicker.RangePicker>;
type Clocks = [from: Dayjs, upto: Dayjs];

const units = { date: "day", week: "week", month: "month", year: "year" } as const;

export interface InstantRangePickerProps extends Omit<
  ClockProps,
  "value" | "defaultValue" | "onChange" | "onOk" | "disabledDate" | "presets" | "picker"
> {
  /** Unix seconds. */
  value?: [Instant, Instant] | null;
  /**
   * What is picked, "date" when missing. Without `showTime` a range holds its first and last period whole,
   * unless it is one of the `presets`.
   */
  picker?: keyof typeof units;
  /** Nothing when the range is cleared. */
  onChange?: (range: TimeRange | undefined) => void;
  onOk?: (range: TimeRange) => void;
  disabledDate?: (at: number) => boolean;
  /** Ranges to choose by name. */
  presets?: RangePresets;
  /** For a page that keeps a clock of its own; the user's zone when missing. */
  zone?: string;
}

/** The ends of named ranges, which may lie within a day. */
const namedEnds = new WeakSet<Dayjs>();

const presetsOf = (presets: RangePresets, zone?: string) =>
  Object.keys(presets()).map((label) => ({
    label,
    value() {
      const ends = presets()[label]!.map((at) => wallClock(at, zone)) as Clocks;
      for (const end of ends) namedEnds.add(end);
      return ends;
    },
  }));

/** From midnight until the present time of day, unless the user picks other times. */
const timeColumns = (showTime: ClockProps["showTime"], zone?: string): ClockProps["showTime"] =>
  showTime && {
    defaultOpenValue: [wallClock(startOf("day", now(), zone), zone), wallClock(now(), zone)],
    ...(typeof showTime === "object" && showTime),
  };

/** A date range, with `showTime` also of times, in the user's zone. */
export function InstantRangePicker(props: InstantRangePickerProps) {
  const { value, picker = "date", showTime, onChange, onOk, disabledDate, presets, zone, ...rest } = props;
  const first = useClock(value?.[0], zone);
  const last = useClock(value?.[1], zone);
  const held = useMemo(() => [first, last] as Clocks, [first, last]);
  const [again, showAgain] = useState(held);
  const shown = again[0] === first && again[1] === last ? again : held;
  const rangeOf = (clocks: (Dayjs | null)[] | null): TimeRange | undefined => {
    const [from, upto] = [toInstant(clocks?.[0], zone), toInstant(clocks?.[1], zone)];
    if (from === undefined || upto === undefined) return undefined;
    const isExact = showTime || clocks?.every((end) => end && namedEnds.has(end));
    return isExact ? [from, upto] : [startOf(units[picker], from, zone), endOf(units[picker], upto, zone)];
  };
  // An end that the page has set, like tonight's last second, may stay.
  const isBarred =
    disabledDate &&
    ((clock: Dayjs) => {
      const at = toInstant(clock, zone)!;
      // The calendar gives a month the day with which it was opened, which may be still to come.
      const first = picker === "date" ? at : startOf(units[picker], at, zone);
      return !shown.some((end) => end?.isSame(clock)) && disabledDate(first);
    });
  const picked = usePicked({
    ...rest,
    isHeld: (clocks: (Dayjs | null)[]) =>
      clocks.every((clock, end) => toInstant(clock) === toInstant(shown[end])),
    take(clocks) {
      const range = rangeOf(clocks);
      const isAllowed = !clocks?.some((clock) => clock && isBarred?.(clock));
      if (range && range[0] <= range[1] && isAllowed) return onChange?.(range);
      // The control would turn them round. To it, a new list is a new value, though it holds the same.
      showAgain([...held]);
      refuseEntry();
    },
  });
  const format = rest.format ?? formatOf(picker, showTime);
  const allowClear = clearable(rest.allowClear ?? true);
  // A range lacks sense without one of its ends. Where Tab reaches the clear button, only that clears.
  const isClearedByKeys = value && allowClear && allowClear.tabIndex < 0;
  const onEmptied = isClearedByKeys ? () => onChange?.(undefined) : undefined;
  return (
    <PickerFrame
      picked={{ ...picked, onEmptied }}
      format={format}
      clocks={shown}
      zone={zone}
      isBarred={isBarred}
    >
      <ClockPicker.RangePicker
        {...typedProps}
        {...rest}
        {...picked.props}
        className={classes(rest.className, showTime && "with-times")}
        allowClear={allowClear}
        format={format}
        // Nothing to be filled in: the control kit asks for this where a range is empty.
        allowEmpty={rest.disabled ? [true, true] : rest.allowEmpty}
        picker={picker}
        showTime={timeColumns(showTime, zone)}
        value={value && shown}
        presets={presets && presetsOf(presets, zone)}
        disabledDate={isBarred}
        order={false}
        onChange={(clocks) => {
          const isTurned = Boolean(clocks?.[0]?.isAfter(clocks[1]));
          // Only one end was confirmed, and it lies beyond the other's old value: `take` gets it.
          if (isTurned && clocks?.some((clock, end) => toInstant(clock) === toInstant(shown[end]))) {
            showAgain([...held]);
            return;
          }
          picked.drop();
          onChange?.(rangeOf(isTurned ? [clocks![1], clocks![0]] : clocks));
        }}
        onOk={(clocks) => {
          const range = rangeOf(clocks);
          if (range) onOk?.(range);
        }}
      />
    </PickerFrame>
  );
}
