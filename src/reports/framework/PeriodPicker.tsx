import { isPhone } from "@/data/screen";
import { endOf, now, rangePickerDefaults, startOf, type TimeRange } from "@/data/time";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { planLimit } from "@/kit/dates/plan-limit";
import { SelectWithRangepicker } from "@/kit/dates/SelectWithRangepicker";
import type { Period } from "./period";

interface Props {
  period: Pick<Period, "control" | "presets" | "monthsBack" | "format">;
  range: TimeRange;
  onChange(range: TimeRange): void;
}

const isFuture = (at: number) => at > endOf("day", now());

/** Picks whole days, months, or one minute. It reads `range` once: another one needs another `key`. */
export function PeriodPicker({ period: { control, presets, monthsBack, format }, range, onChange }: Props) {
  if (control === "minute") {
    return (
      <InstantPicker
        aria-label="Date and time"
        showTime={{ format: "HH:mm" }}
        format="DD MMM YYYY, HH:mm"
        allowClear={false}
        showNow={false}
        value={range[0]}
        onChange={(at) => at !== undefined && onChange([startOf("minute", at), endOf("minute", at)])}
      />
    );
  }
  const isMonths = control === "months";
  return (
    <SelectWithRangepicker
      fromTime={range[0]}
      uptoTime={range[1]}
      ranges={presets}
      picker={isMonths ? "month" : undefined}
      config={{
        ...rangePickerDefaults,
        ...(isMonths && { format: isPhone() ? "MMM-YYYY" : "MMMM-YYYY" }),
        ...(format && { format }),
        disabledDate: Number.isFinite(monthsBack) ? planLimit(monthsBack) : isFuture,
      }}
      onRangeChange={([from, upto]) =>
        from !== undefined && onChange([startOf("day", from), endOf("day", upto)])
      }
    />
  );
}
