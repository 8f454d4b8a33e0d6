import { litresAt, type Values } from "../days";
import { type Thing, ThingCategoryId } from "../records";

export const burnsFuel = (vehicle: Thing | undefined) =>
  vehicle?.category !== ThingCategoryId.electricVehicle;

/** Kilometres, seconds, litres, km/h and per cent of the battery; each is missing where the trip has no such value. */
export const tripNumbersOf = (values: Values, vehicle: Thing) => ({
  distance: values.sum("distance_travelled"),
  seconds: values.sum("calculated_runhour") || undefined,
  startFuel: litresAt(values.first("fuel"), vehicle),
  fuel: values.sum("fuel_consumption"),
  endFuel: litresAt(values.last("fuel"), vehicle),
  speed: values.avg("speed"),
  battery: values.sum("vbat_consumed"),
});
