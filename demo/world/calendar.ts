import { instantOf, offsetAt } from "@/data/time/zone";

export const MINUTE = 60;
export const HOUR = 3600;
export const DAY = 86_400;

/** Days of the zone's own calendar, counted from 1 January 1970. */
export const dayOf = (zone: string, at: number) => Math.floor((at + offsetAt(at, zone)) / DAY);

/** The instant at which that day begins in the zone. */
export const startOfDay = (zone: string, day: number) => instantOf(day * DAY, zone);

/** The starts of all periods that touch the window, counted from the zone's midnight. */
export function periodStarts(zone: string, period: number, from: number, upto: number): number[] {
  const starts: number[] = [];
  for (let day = dayOf(zone, from); ; day++) {
    const start = startOfDay(zone, day);
    if (start >= upto) return starts;
    const end = startOfDay(zone, day + 1);
    // A day on which the clocks go back is one, too.
    const step = period === DAY ? end - start : period;
    for (let at = start; at < end && at < upto; at += step) if (at + step > from) starts.push(at);
  }
}

export const within = (time: number, from: number, upto: number) => time >= from && time < upto;
