import { useMemo } from "react";
import { DatePicker } from "antd";
import base from "@rc-component/picker/generate/dayjs";
import dayjs, { type Dayjs } from "dayjs";
import { memoize } from "es-toolkit";
import { instantOf, now, wallClock } from "@/data/time";
import "./pickers.css";

/** How a calendar is told of a date in full: its field may show no year. */
export const WHOLE = "[=]YYYY-MM-DD HH:mm:ss";

/** Each zone has pickers of its own, whose calendars mark its today. */
export const clockPickerOf = memoize((zone: string | undefined) =>
  DatePicker.generatePicker<Dayjs>({
    ...base,
    getNow: () => wallClock(now(), zone),
    getFixedDate: (text) => dayjs.utc(text),
    locale: {
      ...base.locale,
      parse: (_locale, text, formats) =>
        [...formats, WHOLE].map((format) => dayjs.utc(text, format, true)).find((date) => date.isValid()) ??
        null,
    },
  }),
);

/**
 * The control kit's pickers on the clock of the user's zone, written as UTC: the phone's own
 * zone and its summer time never touch it. Pages use the pickers beside this file, which take
 * and give instants (Unix seconds).
 */
export const ClockPicker = clockPickerOf(undefined);

const formats: Partial<Record<string, string>> = { date: "DD-MMM-YYYY", month: "MMM-YYYY" };

/** How all pickers write what was picked, unless the page has a format of its own. */
export const formatOf = (picker = "date", showTime?: unknown) =>
  showTime ? "DD-MMM-YYYY, HH:mm" : formats[picker];

export type Instant = number | null | undefined;

const toClock = (at: Instant, zone?: string): Dayjs | null =>
  at === null || at === undefined ? null : wallClock(at, zone);

/** The control takes another object for another value, and then forgets what was picked but not yet confirmed. */
export const useClock = (at: Instant, zone?: string) => useMemo(() => toClock(at, zone), [at, zone]);

export const toInstant = (clock: Dayjs | null | undefined, zone?: string): number | undefined =>
  clock ? instantOf(clock.unix(), zone) : undefined;
