import { DASH, withUnit } from "@/data/days/texts";
import { numberOf } from "@/data/lenient";
import { formatRunTime } from "@/data/time";
import { ELECTRIC, GENERATOR, type TripCategory, VEHICLE } from "../kinds";
import type { SummaryItem } from "../sheet";

type Item = readonly [name: string, key: string, unit?: string];

const runhour: Item = ["Total Runhour", "total_runhour"];
const fuel: Item = ["Total Fuel Consumed", "total_fuel_consumed", "L"];
const trips: Item = ["Total Trips", "total_trips"];

const ofVehicles: Item[] = [
  ["Total Distance", "total_distance", "Km"],
  runhour,
  fuel,
  // Spelled so by the platform.
  ["Average Speed", "avarage_speed", "Km/Hr"],
  ["Top Speed", "top_speed", "Km/Hr"],
  trips,
  ["Avg. Trip Distance", "avg_trip_distance", "Km"],
];

export const tripSummaryItems: Record<TripCategory, readonly Item[]> = {
  [GENERATOR]: [
    runhour,
    fuel,
    ["Fuel consumption per hr", "fuel_cons_per_hr", "L/Hr"],
    ["Total Energy", "total_energy", "kWh"],
    ["Fuel Consumed Per unit kWh", "fuel_cons_per_kwh", "L/kWh"],
    ["Energy Generated per Unit Litre Fuel Consumed", "energy_gen_per_litre", "kWh/L"],
    trips,
  ],
  [VEHICLE]: ofVehicles,
  [ELECTRIC]: ofVehicles.filter((item) => item !== fuel),
};

/** What the platform is asked to add up; the count of trips comes anyway. */
export const summaryKeysOf = (category: TripCategory) =>
  tripSummaryItems[category].filter((item) => item !== trips).map(([, key]) => key);

export function tripSummaryOf(category: TripCategory, values: Record<string, unknown>): SummaryItem[] {
  return tripSummaryItems[category].map((item) => {
    const [name, key, unit] = item;
    const value = numberOf(values[key]);
    if (unit) return { name, value: withUnit(value, unit) };
    if (item === trips) return { name, value };
    return { name, value: value >= 0 ? `${formatRunTime(value)} Hrs` : DASH };
  });
}
