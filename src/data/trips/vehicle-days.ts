import type { Day } from "../days";
import { perHour, ratioOfBoth, type Span } from "../days/totals";
import { litresOf } from "../generator-figures";
import type { Thing } from "../records";

/** Km/h by the exact time of the days or trips that have both; nothing without time. */
export function averageSpeedOf(spans: readonly Span[]) {
  const amounts = spans.map(({ values }) => ({
    distance: values.sum("distance_travelled"),
    seconds: values.sum("calculated_runhour"),
  }));
  return perHour(ratioOfBoth(amounts, "distance", "seconds"), 1);
}

/** What to ask the platform for. */
export const vehicleDayKeys = {
  sums: ["calculated_runhour", "distance_travelled", "fuel_consumption", "speed"],
  levels: ["fuel"],
};

/** Kilometres, seconds, litres and km/h; each is missing where the day has no such value. */
export interface VehicleDay {
  day: number;
  date: string;
  distance?: number;
  seconds?: number;
  fuel?: number;
  speed?: number;
  startFuel?: number;
  endFuel?: number;
}

export function vehicleDayOf({ day, date, values }: Day, vehicle: Thing): VehicleDay {
  const speed = values.avg("speed");
  const { capacity } = vehicle.thing_details ?? {};
  return {
    day,
    date,
    distance: values.sum("distance_travelled"),
    seconds: values.sum("calculated_runhour"),
    fuel: values.sum("fuel_consumption"),
    speed: speed !== undefined && speed >= 0 ? speed : undefined,
    // A sensor that has just been switched on sends 0.
    startFuel: litresOf(values.first("fuel") || undefined, capacity),
    endFuel: litresOf(values.last("fuel"), capacity),
  };
}
