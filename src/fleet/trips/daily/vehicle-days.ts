import { ratioOf } from "@/data/days";
import { decimals, runHours, runTime, withUnit } from "@/data/days/texts";
import { knownTotal, measuresFuel, ratioOfBoth, totalOf } from "@/data/days/totals";
import { averageSpeedOf, vehicleDayOf } from "@/data/trips";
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
  const isMeasured = days.some(({ thing }) => measuresFuel(thing));
  const fuel = knownTotal(totalOf(days, "fuel_consumption"), isMeasured);
  const trips = days.flatMap((day) => day.trips);
  // Each trip counts with its own way: the days also hold that of one that isn't over.
  const ways = trips.map((trip) => ({ distance: trip.sum("distance_travelled"), trips: 1 }));
  return Object.entries({
    "Total Distance": withUnit(distance, "Km"),
    "Total Runhour": runHours(seconds),
    ...(hasFuel && { "Total Fuel Consumed": withUnit(fuel, "L") }),
    "Average Speed": seconds === 0 ? "0 Km/Hr" : withUnit(averageSpeedOf(days), "Km/Hr"),
    "Total Trips": trips.length,
    "Avg. Trip Distance": distance === 0 ? "0 Km" : withUnit(ratioOfBoth(ways, "distance", "trips"), "Km"),
  }).map(([name, value]) => ({ name, value }));
}
