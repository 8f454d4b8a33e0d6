import { useState } from "react";
import { type ChosenPeriod, periodText, rangeNow, type RangePresets } from "@/data/time";
import { CUSTOM } from "./range-choice";
import { SelectWithRangepicker, type SelectWithRangepickerProps } from "./SelectWithRangepicker";

type Given = "fromTime" | "uptoTime" | "defaultSelectedValue" | "onRangeChange";

interface Props extends Omit<SelectWithRangepickerProps, Given> {
  /** Nothing only with `noDefaultValue`, while none is chosen. */
  period: ChosenPeriod | undefined;
  ranges: RangePresets;
  /** Nothing when the choice was cleared. */
  onChange(period: ChosenPeriod | undefined): void;
}

/** Picks a period that keeps its name. It starts anew when the page sets another one than the user chose. */
export function PeriodSelect({ period, ranges, onChange, ...select }: Props) {
  const given = periodText(period);
  const [{ known, chosen, restarts }, setState] = useState({ known: given, chosen: given, restarts: 0 });
  if (given !== known) {
    setState({ known: given, chosen: given, restarts: restarts + Number(given !== chosen) });
  }
  const [fromTime, uptoTime] = rangeNow(period, ranges) ?? [];
  return (
    <SelectWithRangepicker
      {...select}
      key={restarts}
      ranges={ranges}
      fromTime={fromTime}
      uptoTime={uptoTime}
      defaultSelectedValue={typeof period === "string" ? period : CUSTOM}
      onRangeChange={(range, _isCustom, name) => {
        const next = name ?? (range[0] === undefined ? undefined : range);
        setState((state) => ({ ...state, chosen: periodText(next) }));
        onChange(next);
      }}
    />
  );
}
