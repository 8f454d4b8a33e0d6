import { useState } from "react";
import type { TimeRange } from "@/data/time";
import { type ChosenRange, SelectWithRangepicker } from "@/kit/dates/SelectWithRangepicker";
import { calendar, ranges } from "./filters";

interface Props {
  range: TimeRange;
  onChange(range: TimeRange): void;
}

/** A named range counts at once, picked days when the calendar is left. */
export function RangeChooser({ range, onChange }: Props) {
  const [isOpen, setOpen] = useState(false);
  const [picked, setPicked] = useState<TimeRange>();
  const settle = (next = range) => {
    setOpen(false);
    setPicked(undefined);
    if (next[0] !== range[0] || next[1] !== range[1]) onChange(next);
  };
  const onRangeChange = (chosen: ChosenRange, isCustom: boolean) => {
    if (chosen[0] !== undefined) (isCustom ? setPicked : settle)(chosen);
  };
  return (
    <SelectWithRangepicker
      prefix
      footer_flag
      fromTime={range[0]}
      uptoTime={range[1]}
      ranges={ranges}
      config={calendar}
      open={isOpen}
      onOpenChange={setOpen}
      onRangeChange={onRangeChange}
      onOkButtonClick={() => settle(picked)}
    />
  );
}
