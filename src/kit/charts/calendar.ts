import { addTime, daysOf, endOf, formatTime, startOf } from "@/data/time";

export interface CalendarRange {
  startDate: number;
  endDate: number;
  /** How many months are seen at once. */
  showMonth: number;
  zone?: string;
}

export interface CalendarBand {
  /** The lowest value of the band. */
  value: number;
  color: string;
  /** May hold markup. */
  text?: string;
}

export interface CalendarDay {
  /** Start of the day. */
  date: number;
  count?: number;
  color: string;
}

/** What is seen of the range when the user has paged to `start`, and where paging can go on. */
export function shownWindow({ startDate, endDate, showMonth, zone }: CalendarRange, start: number) {
  const monthOf = (at: number) => startOf("month", at, zone);
  const more = showMonth - 1;
  // A shorter range than before can end ahead of the place that the user has paged to.
  const wanted = start > endDate ? addTime(monthOf(endDate), -more, "month", zone) : start;
  const from = Math.max(wanted, startDate);
  const upto = Math.min(endOf("month", addTime(monthOf(from), more, "month", zone), zone), endDate);
  return {
    from,
    upto,
    hasArrows: endDate > addTime(startDate, more, "month", zone),
    isFirst: monthOf(from) === monthOf(startDate),
    isLast: monthOf(upto) === monthOf(endDate),
  };
}

/** The last band that the value reaches decides. */
export function bandColour(count: number | undefined, bands: readonly CalendarBand[], otherwise: string) {
  const reached = bands.filter(({ value }) => count !== undefined && value <= count);
  return reached.pop()?.color ?? otherwise;
}

/** Every day of a window, month by month. */
export function calendarMonths(
  from: number,
  upto: number,
  data: readonly { time: number; value: number | string }[],
  bands: readonly CalendarBand[],
  defaultColor: string,
  zone?: string,
): { name: string; days: CalendarDay[] }[] {
  const counts = new Map(data.map(({ time, value }) => [startOf("day", time, zone), Number(value)]));
  const months: { name: string; days: CalendarDay[] }[] = [];
  for (const date of daysOf([from, upto], zone)) {
    if (date === startOf("month", date, zone) || months.length === 0)
      months.push({ name: formatTime(date, "MMM", zone), days: [] });
    const count = counts.get(date);
    months[months.length - 1]!.days.push({ date, count, color: bandColour(count, bands, defaultColor) });
  }
  return months;
}
