import type { ComponentProps } from "react";
import { endOf, now, startOf, userZone, wallClock } from "@/data/time";
import { InstantPicker } from "@/kit/dates/InstantPicker";

interface Props extends ComponentProps<typeof InstantPicker> {
  /** When the edited schedule began: its day stays open, or the hour alone couldn't be changed. */
  stored?: number;
}

/** The next full hour: midnight, which a calendar begins with, is over for today. */
const firstTime = (zone: string) => wallClock(Math.min(endOf("hour") + 1, endOf("day", now(), zone)), zone);

/** When a schedule begins, on the clock of its zone, while the page may be on that of a customer. */
export const StartPicker = ({ zone = userZone(), stored, onChange, ...rest }: Props) => (
  <InstantPicker
    {...rest}
    zone={zone}
    format="DD MMM YYYY, HH:mm"
    showTime={{ format: "HH:mm", defaultOpenValue: firstTime(zone) }}
    showNow={false}
    allowClear={false}
    disabledDate={(at) => {
      const day = startOf("day", at, zone);
      return day < startOf("day", now(), zone) && day !== startOf("day", stored, zone);
    }}
    onChange={(at) => onChange?.(at === undefined ? at : startOf("minute", at, zone))}
  />
);
