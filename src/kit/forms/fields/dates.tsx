import type { ComponentProps } from "react";
import { pickedDay, readIsoTime, type TimeRange } from "@/data/time";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { InstantTimePicker } from "@/kit/dates/InstantTimePicker";
import { dateTimeRangePickerPresetsHandler } from "./range-presets";

/** Unix seconds, a date, or the text of one as the platform stores it. */
type Held = number | string | Date | null | undefined;

interface Bound<Value> {
  value?: Value;
  onChange?: (value: unknown) => void;
  /** The field holds Unix seconds; otherwise a date, which is submitted as an ISO 8601 text. */
  inSeconds?: boolean;
}

/** The platform stores 0 for a date that isn't known. */
function instantOf(held: Held): number | undefined {
  if (held instanceof Date) return held.getTime() / 1000 || undefined;
  const at = typeof held === "string" && !/^\d+$/.test(held) ? readIsoTime(held) : Number(held ?? 0);
  return at || undefined;
}

const heldAs = (inSeconds?: boolean) => (at: number) => (inSeconds ? at : new Date(at * 1000));

type Single<Picker extends typeof InstantPicker | typeof InstantTimePicker> = Bound<Held> &
  Omit<ComponentProps<Picker>, "value" | "onChange">;

export function DateField({ value, onChange, inSeconds, ...picker }: Single<typeof InstantPicker>) {
  const at = instantOf(value);
  return (
    <InstantPicker
      {...picker}
      value={at && !picker.showTime ? pickedDay(at) : at}
      onChange={(picked) => onChange?.(picked && heldAs(inSeconds)(picked))}
    />
  );
}

export const TimeField = ({ value, onChange, ...picker }: Single<typeof InstantTimePicker>) => (
  <InstantTimePicker {...picker} value={instantOf(value)} onChange={(at) => onChange?.(at && heldAs()(at))} />
);

interface RangeProps
  extends
    Bound<[Held, Held] | null>,
    Omit<ComponentProps<typeof InstantRangePicker>, "value" | "onChange" | "presets" | "ranges"> {
  /** Names of ranges to offer. */
  presets?: string[];
  /** Further ranges by their labels. */
  ranges?: Record<string, TimeRange>;
}

/** A range of days ends a second before midnight. */
const pickedEnd = (at: number) => pickedDay(at + 1) - 1;

export function DateRangeField({ value, onChange, inSeconds, presets, ranges, ...picker }: RangeProps) {
  const [from, upto] = value ? [instantOf(value[0]), instantOf(value[1])] : [];
  const isOfDays = !picker.showTime;
  return (
    <InstantRangePicker
      {...picker}
      value={value && [from && isOfDays ? pickedDay(from) : from, upto && isOfDays ? pickedEnd(upto) : upto]}
      onChange={(range) => onChange?.(range?.map(heldAs(inSeconds)))}
      presets={presets || ranges ? () => dateTimeRangePickerPresetsHandler(presets, ranges) : undefined}
    />
  );
}
