import { isEqual, pick, range } from "es-toolkit";
import { inZone, now, startOf } from "@/data/time";

/** What is picked of a ride so far: a day by its first second, then the hour on it. */
export interface RideWindow {
  pickDay?: number;
  start_time?: number;
  dropDay?: number;
  end_time?: number;
  /** The last whole window, for who returns to it. */
  former?: RideWindow;
}

/** The hub can hand over a bike at once; a rider has to get there first. */
export type Booker = "vendor" | "rider";

const OPENS = 10;
const CLOSES = 19;
const HOUR = 3600;

const hourOn = (day: number, hour: number) => inZone(day, (clock) => clock.startOf("day").hour(hour));

/** The hub's full hours of a day that are not over. */
function hoursOn(day: number, booker: Booker, at: number): number[] {
  const earliest = startOf("hour", at) + (booker === "rider" ? HOUR : 0);
  return range(OPENS, CLOSES + 1)
    .map((hour) => hourOn(day, hour))
    .filter((time) => time >= earliest);
}

export const isPickDayDisabled = (day: number, at = now()) => hourOn(day, CLOSES) <= at;

export const pickHours = ({ pickDay }: RideWindow, booker: Booker, at = now()) =>
  pickDay ? hoursOn(pickDay, booker, at) : [];

export const dropHours = ({ start_time = 0, dropDay }: RideWindow, booker: Booker, at = now()) =>
  dropDay ? hoursOn(dropDay, booker, at).filter((time) => time > start_time) : [];

export const isDropDayDisabled = (day: number, window: RideWindow, booker: Booker, at = now()) =>
  dropHours({ ...window, dropDay: day }, booker, at).length === 0;

const steps = ["pickDay", "start_time", "dropDay", "end_time"] as const;

/** Another choice empties those that follow it. Who goes back on it finds them again. */
export function changeWindow(window: RideWindow, key: (typeof steps)[number], value?: number): RideWindow {
  const picked = steps.slice(0, steps.indexOf(key) + 1);
  const chosen = value && key.endsWith("Day") ? startOf("day", value) : value;
  const next = { ...pick(window, picked), [key]: chosen };
  const known = [window, window.former].find((one) => one && isEqual(pick(one, picked), next));
  return known ?? { ...next, former: window.end_time ? window : window.former };
}

/** Both ends, once they are picked. */
export const periodOf = ({ start_time, end_time }: RideWindow) =>
  start_time && end_time ? { start_time, end_time } : undefined;

export const windowOf = (start_time?: number, end_time?: number): RideWindow => ({
  ...(start_time ? { pickDay: startOf("day", start_time), start_time } : {}),
  ...(end_time ? { dropDay: startOf("day", end_time), end_time } : {}),
});
