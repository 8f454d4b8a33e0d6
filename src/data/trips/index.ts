export { burnsFuel, tripNumbersOf } from "./trip-numbers";
export { averageSpeedOf, type VehicleDay, vehicleDayKeys, vehicleDayOf } from "./vehicle-days";
