import { nearestDay, type PlatformDay } from "../time";

interface UserDay {
  time: number;
  began?: number;
}

/** What the platform says of a day, under the user's day; `began` keeps when its own one did. */
export function inUserDay<Row extends { time: PlatformDay }>(row: Row, dayOf = nearestDay): Row & UserDay {
  const [time, began] = [dayOf(row.time), Number(row.time)];
  return time === began ? { ...row, time } : { ...row, time, began };
}
