import { sumBy } from "es-toolkit";
import { ratioOf } from "@/data/days";
import { decimals, runHours, runTime, withUnit } from "@/data/days/texts";
import { perHour, totalOf } from "@/data/days/totals";
import { vehicleDayOf } from "@/data/trips";
import type { ReportRecord } from "@/kit/report/description";
import type { SummaryItem } from "../sheet";
import type { ThingDay } from "./thing-days";

/** Here a 0 reads like no value. */
const text = (value: number | undefined) => decimals(value || undefined);

export function vehicleRowOf(day: ThingDay, place: number): ReportRecord {
  const { distance, seconds, fuel, speed, startFuel, endFuel } = vehicleDayOf(day, day.thing);
  return {
    sl_no: `#${place + 1}`,
    date: day.date,
    thing_name: day.thing.name,
    trips: day.trips.length,
    distance: text(distance),
    rnhr: runTime(seconds || undefined),
    start_fuel: text(startFuel),
    fuel_cons: text(fuel),
    remaining_fuel: text(endFuel),
    mileage: text(ratioOf(distance, fuel)),
    speed: text(speed),
  };
}

/** No top speed: days hold no maximum. */
export function vehicleSummaryOf(days: readonly ThingDay[], hasFuel: boolean): SummaryItem[] {
  const distance = totalOf(days, "distance_travelled");
  const seconds = totalOf(days, "calculated_runhour");
  const trips = sumBy(days, (day) => day.trips.length);
  return Object.entries({
    "Total Distance": withUnit(distance, "Km"),
    "Total Runhour": runHours(seconds),
    ...(hasFuel && { "Total Fuel Consumed": withUnit(totalOf(days, "fuel_consumption"), "L") }),
    "Average Speed": seconds === 0 ? "0 Km/Hr" : withUnit(perHour(distance, seconds), "Km/Hr"),
    "Total Trips": trips,
    "Avg. Trip Distance": trips === 0 ? "0 Km" : withUnit(distance / trips, "Km"),
  }).map(([name, value]) => ({ name, value }));
}
