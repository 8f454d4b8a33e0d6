import { ratioOf, Values } from "@/data/days";
import { decimals, spacedRunTime } from "@/data/days/texts";
import { readQuery } from "@/data/page-paths";
import type { Mission, Thing } from "@/data/records";
import type { TimeRange } from "@/data/time";
import { burnsFuel, tripNumbersOf } from "@/data/trips";
import { describe, lines, ruledLines } from "@/kit/report/blocks";
import { runsOfThings } from "../../figures/runs";
import { rangeText } from "../../framework/file-blocks";
import type { TripReadings } from "./load-trip";
import { tripChartBlocks } from "./trip-charts";

export interface NamedTrip {
  trip_no: number;
  thing_id: number;
  range: TimeRange;
}

export interface Trip extends NamedTrip {
  vehicle: Thing;
  missions: Mission[];
  readings: TripReadings;
}

/** Nothing for an address that doesn't say which trip is meant. */
export function namedTripOf(search: string): NamedTrip | undefined {
  const query = readQuery(search);
  const whole = (key: string) => Number.parseInt(query[key] ?? "", 10);
  const [thing_id, start, end] = [whole("thing_id"), whole("start_time"), whole("end_time")];
  return thing_id && start <= end
    ? { trip_no: whole("trip") || 1, thing_id, range: [start, end] }
    : undefined;
}

export function tripFiguresOf({ vehicle, missions }: Pick<Trip, "vehicle" | "missions">, isFile = false) {
  // The next trip may have begun in this one's last second.
  const values = runsOfThings(missions)(vehicle.id).at(-1)?.values ?? new Values(undefined);
  const { distance, seconds, startFuel, fuel, endFuel, speed, battery } = tripNumbersOf(values, vehicle);
  return Object.entries({
    "Distance(Km)": decimals(distance),
    "Runhour(HH:MM:SS)": spacedRunTime(seconds),
    ...(burnsFuel(vehicle) && {
      "Fuel Level Before Trip(L)": decimals(startFuel),
      "Fuel Consumed (L)": decimals(fuel),
      "Fuel Level After Trip(L)": decimals(endFuel),
      "Mileage (Km/L)": decimals(ratioOf(distance, fuel)),
    }),
    "Average Speed (Km/Hr)": decimals(speed),
    ...(!burnsFuel(vehicle) && {
      [isFile ? "Battery Consumed(%)" : "Battery Consumed (%)"]: decimals(battery),
    }),
  }).map(([name, value]) => ({ name, value }));
}

export const describeTrip = (trip: Trip) =>
  describe(
    [
      ruledLines([trip.vehicle.name, ` (Trip - ${trip.trip_no} from ${rangeText(trip.range)})`]),
      lines(["", ...tripFiguresOf(trip, true).map(({ name, value }) => `${name}: ${value}`)], { size: 12 }),
      ...tripChartBlocks(trip.readings, trip.vehicle),
    ],
    "Trip Details",
  );
