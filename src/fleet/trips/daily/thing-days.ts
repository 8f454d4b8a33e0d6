import { groupBy } from "es-toolkit";
import { type Day, type DayRows, daysOfThings, isOfDay, Values } from "@/data/days";
import { listOf } from "@/data/lenient";
import type { Mission, Thing } from "@/data/records";
import { readIsoTime, type TimeRange } from "@/data/time";
import type { TripCategory } from "../kinds";

export interface DailyInput {
  pageType: "daily";
  category: TripCategory;
  range: TimeRange;
  things: Thing[];
  days: DayRows;
  missions: Mission[];
}

export interface ThingDay extends Day {
  thing: Thing;
  /** Those that began on this day and have ended. */
  trips: Values[];
}

/** The days with data of all the things, newest first. */
export function thingDaysOf({ things, days, missions, range }: DailyInput): ThingDay[] {
  const ended = missions
    .filter(({ EndDate }) => readIsoTime(EndDate) > 0)
    .flatMap(({ Devices, StartDate, Details }) => {
      const [start, values] = [readIsoTime(StartDate), new Values(Details?.aggregate_data)];
      return listOf(Devices).map((id) => ({ thing_id: Number(id), start, values }));
    });
  const tripsOf = groupBy(ended, ({ thing_id }) => thing_id);
  const daysOf = daysOfThings(days, range);
  return things
    .flatMap((thing) =>
      daysOf(thing.id).map((day) => {
        const trips = (tripsOf[thing.id] ?? []).filter(({ start }) => isOfDay(start, day));
        return { ...day, thing, trips: trips.map(({ values }) => values) };
      }),
    )
    .sort((one, other) => other.day - one.day);
}
