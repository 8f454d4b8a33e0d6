import { readQuery } from "@/data/page-paths";
import { addTime, endOf, instantOf, now, type RangePresets, startOf, type TimeRange } from "@/data/time";
import { DEVICE_ZONE } from "../shared/states";

const DAY = 86_400;

export const dayOf = (at: number): TimeRange => [
  startOf("day", at, DEVICE_ZONE),
  endOf("day", at, DEVICE_ZONE),
];

const wholeDays = ([from, upto]: TimeRange): TimeRange => [dayOf(from)[0], dayOf(upto)[1]];

/** What has not happened yet is not asked for. */
export const untilNow = ([from, upto]: TimeRange, at = now()): TimeRange => [
  from,
  Math.max(from, Math.min(upto, at)),
];

/** For a picker's `disabledDate`. */
export const isAfterDeviceDay = (day: number) => day > dayOf(now())[1];

const monthsBack = (months: number, at: number) =>
  addTime(startOf("month", at, DEVICE_ZONE), -months, "month", DEVICE_ZONE);

/** The first of each is what a select begins with. */
export function getDeviceDebugRanges(at: number) {
  const [, tonight] = dayOf(at);
  return {
    ranges: {
      "Last 3 Months": [monthsBack(2, at), tonight],
      "This Month": [monthsBack(0, at), tonight],
      "Last 15 Days": wholeDays([at - 15 * DAY, at]),
    },
    offline_trend_ranges: { "Last 3 Days": [at - 3 * DAY, at] },
  } satisfies Record<string, Record<string, TimeRange>>;
}

export const debugPresets = () => getDeviceDebugRanges(now()).ranges;
export const trendPresets: RangePresets = () => getDeviceDebugRanges(now()).offline_trend_ranges;

export interface FirstWindows {
  trend: TimeRange;
  /** Of network details, errors and offline logs. */
  months: TimeRange;
  raw: TimeRange;
  /** They end before today, so the selects show their dates in place of a preset's name. */
  areDated: boolean;
}

/** The windows of a silent device end where it fell silent: that is where the reason is. */
export function firstWindows(isOnline: boolean, lastData: number | undefined, at = now()): FirstWindows {
  const [midnight, tonight] = dayOf(at);
  const anchor = !isOnline && lastData ? lastData : undefined;
  const end = anchor ?? at;
  // On a page that stays open over midnight, the log of a device that sends goes on with the new day.
  const logged = isOnline && lastData && at - lastData < DAY ? at : lastData;
  return {
    trend: [end - 3 * DAY, end],
    months: [monthsBack(2, end), anchor ?? tonight],
    raw: logged ? dayOf(logged) : [midnight, at],
    areDated: !isOnline && (lastData ?? 0) < midnight,
  };
}

function readDay(text: string): number | undefined {
  const [, day, month, year] = /^(\d\d)-(\d\d)-(\d{4})$/.exec(text) ?? [];
  const wall = Date.parse(`${year}-${month}-${day}T00:00:00Z`);
  return Number.isNaN(wall) ? undefined : instantOf(wall / 1000, DEVICE_ZONE);
}

/** The address's "selected-range", such as "01-09-2026to30-11-2026"; a broken one reads as none. */
export function readSelectedRange(search: string): TimeRange | undefined {
  const [from, upto] = (readQuery(search)["selected-range"] ?? "").split("to").map(readDay);
  return from === undefined || upto === undefined ? undefined : wholeDays([from, upto]);
}
