import { isPhone } from "@/data/screen";
import { type ChosenPeriod, endOf, now, rangeNow, rangePickerDefaults, startOf } from "@/data/time";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { planLimit } from "@/kit/dates/plan-limit";
import { PeriodSelect } from "@/kit/dates/PeriodSelect";
import type { Period } from "./period";

interface Props {
  period: Pick<Period, "control" | "presets" | "monthsBack" | "format">;
  range: ChosenPeriod;
  onChange(range: ChosenPeriod): void;
}

const isFuture = (at: number) => at > endOf("day", now());

/** Picks whole days, months, or one minute. */
export function PeriodPicker({ period: { control, presets, monthsBack, format }, range, onChange }: Props) {
  if (control === "minute") {
    return (
      <InstantPicker
        aria-label="Date and time"
        showTime={{ format: "HH:mm" }}
        format="DD MMM YYYY, HH:mm"
        allowClear={false}
        showNow={false}
        value={rangeNow(range, presets)?.[0]}
        onChange={(at) => at !== undefined && onChange([startOf("minute", at), endOf("minute", at)])}
      />
    );
  }
  const isMonths = control === "months";
  return (
    <PeriodSelect
      period={range}
      ranges={presets}
      picker={isMonths ? "month" : undefined}
      config={{
        ...rangePickerDefaults,
        ...(isMonths && { format: isPhone() ? "MMM-YYYY" : "MMMM-YYYY" }),
        ...(format && { format }),
        disabledDate: Number.isFinite(monthsBack) ? planLimit(monthsBack) : isFuture,
      }}
      onChange={(chosen) => chosen && onChange(chosen)}
    />
  );
}
