import type { ThingDataRow } from "../records";
import { nearestDay } from "../time";

export type PlatformDay = Pick<ThingDataRow, "time" | "began">;

/** What the platform says of a day, under the user's day; `began` keeps when its own one did. */
export function inUserDay<Row extends PlatformDay>(row: Row, dayOf = nearestDay): Row {
  const time = dayOf(row.time);
  return time === row.time ? row : { ...row, time, began: row.time };
}
