export { burnsFuel, tripNumbersOf } from "./trip-numbers";
export { type VehicleDay, vehicleDayKeys, vehicleDayOf } from "./vehicle-days";
