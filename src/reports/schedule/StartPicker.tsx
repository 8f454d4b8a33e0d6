import type { ComponentProps } from "react";
import { endOf, instantOf, now, startOf, userZone, wallClock } from "@/data/time";
import { InstantPicker } from "@/kit/dates/InstantPicker";

interface Props extends ComponentProps<typeof InstantPicker> {
  zone?: string;
}

/** The instant at which one zone's clock shows what the other's does. */
const sameTime = (at: number, from: string, to: string) => instantOf(wallClock(at, from).unix(), to);

/** The next full hour: midnight, which a calendar begins with, is over for today. */
const firstTime = (zone: string) => wallClock(Math.min(endOf("hour") + 1, endOf("day", now(), zone)), zone);

/** When a schedule begins, on the clock of its zone, while the page may be on that of a customer. */
export function StartPicker({ zone = userZone(), value, onChange, ...rest }: Props) {
  const pageZone = userZone();
  return (
    <InstantPicker
      {...rest}
      format="DD MMM YYYY, HH:mm"
      showTime={{ format: "HH:mm", defaultOpenValue: firstTime(zone) }}
      showNow={false}
      allowClear={false}
      disabledDate={(day) => sameTime(day, pageZone, zone) < startOf("day", now(), zone)}
      value={typeof value === "number" ? sameTime(value, zone, pageZone) : value}
      onChange={(at) =>
        onChange?.(at === undefined ? at : startOf("minute", sameTime(at, pageZone, zone), zone))
      }
    />
  );
}
