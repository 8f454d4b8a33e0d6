import { useState } from "react";
import { type ChosenPeriod, periodText, rangeNow, type RangePresets } from "@/data/time";
import { SelectWithRangepicker, type SelectWithRangepickerProps } from "./SelectWithRangepicker";

type Given = "fromTime" | "uptoTime" | "defaultSelectedValue" | "onRangeChange";

interface Props extends Omit<SelectWithRangepickerProps, Given> {
  /** Nothing only with `noDefaultValue`, while none is chosen. */
  period: ChosenPeriod | undefined;
  ranges: RangePresets;
  /** Nothing when the choice was cleared. */
  onChange(period: ChosenPeriod | undefined): void;
}

/**
 * Picks a period that keeps its name. It starts anew when the page sets another one than the user chose, and
 * shows the preset of the same days, also where the page holds only these.
 */
export function PeriodSelect({ period, ranges, onChange, ...select }: Props) {
  const given = periodText(period);
  // By its name and by its days.
  const [{ known, chosen, restarts }, setState] = useState({ known: given, chosen: [given], restarts: 0 });
  if (given !== known) {
    setState({ known: given, chosen: [given], restarts: restarts + Number(!chosen.includes(given)) });
  }
  const [fromTime, uptoTime] = rangeNow(period, ranges) ?? [];
  return (
    <SelectWithRangepicker
      {...select}
      key={restarts}
      ranges={ranges}
      fromTime={fromTime}
      uptoTime={uptoTime}
      defaultSelectedValue={typeof period === "string" ? period : undefined}
      onRangeChange={(range, _isCustom, name) => {
        const days = range[0] === undefined ? undefined : range;
        const next = name ?? days;
        setState((state) => ({ ...state, chosen: [periodText(next), periodText(days)] }));
        onChange(next);
      }}
    />
  );
}
