import { type Day, litresAt } from "../days";
import type { Thing } from "../records";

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
  return {
    day,
    date,
    distance: values.sum("distance_travelled"),
    seconds: values.sum("calculated_runhour"),
    fuel: values.sum("fuel_consumption"),
    speed: speed !== undefined && speed >= 0 ? speed : undefined,
    // A sensor that has just been switched on sends 0.
    startFuel: litresAt(values.first("fuel") || undefined, vehicle),
    endFuel: litresAt(values.last("fuel"), vehicle),
  };
}
