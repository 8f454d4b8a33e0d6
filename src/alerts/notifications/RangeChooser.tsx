import { useState } from "react";
import type { ChosenPeriod, TimeRange } from "@/data/time";
import { PeriodSelect } from "@/kit/dates/PeriodSelect";
import { calendar, ranges } from "./filters";

interface Props {
  period: ChosenPeriod;
  onChange(period: ChosenPeriod): void;
}

/** A named range counts at once, picked days when the calendar is left. */
export function RangeChooser({ period, onChange }: Props) {
  const [isOpen, setOpen] = useState(false);
  const [picked, setPicked] = useState<TimeRange>();
  const settle = (next: ChosenPeriod | undefined) => {
    setOpen(false);
    setPicked(undefined);
    if (next) onChange(next);
  };
  return (
    <PeriodSelect
      prefix
      footer_flag
      period={picked ?? period}
      ranges={ranges}
      config={calendar}
      open={isOpen}
      onOpenChange={setOpen}
      onChange={(chosen) => (typeof chosen === "object" ? setPicked(chosen) : settle(chosen))}
      onOkButtonClick={() => settle(picked)}
    />
  );
}
