import type { ComponentProps } from "react";
import { endOf, now, startOf, userZone, wallClock } from "@/data/time";
import { InstantPicker } from "@/kit/dates/InstantPicker";

/** The next full hour: midnight, which a calendar begins with, is over for today. */
const firstTime = (zone: string) => wallClock(Math.min(endOf("hour") + 1, endOf("day", now(), zone)), zone);

/** When a schedule begins, on the clock of its zone, while the page may be on that of a customer. */
export const StartPicker = ({
  zone = userZone(),
  onChange,
  ...rest
}: ComponentProps<typeof InstantPicker>) => (
  <InstantPicker
    {...rest}
    zone={zone}
    format="DD MMM YYYY, HH:mm"
    showTime={{ format: "HH:mm", defaultOpenValue: firstTime(zone) }}
    showNow={false}
    allowClear={false}
    disabledDate={(day) => day < startOf("day", now(), zone)}
    onChange={(at) => onChange?.(at === undefined ? at : startOf("minute", at, zone))}
  />
);
