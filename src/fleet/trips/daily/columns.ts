import { type Column, column, columnsFor, type ColumnViewer } from "../columns";
import { ELECTRIC, GENERATOR, type TripCategory, VEHICLE } from "../kinds";

const serial = column("sl_no", "Sl No");
const thing = column("thing_name", "Thing");
const date = column("date", "Date");
const trips = column("trips", "Total Trips");
const consumed = column("fuel_cons", "Fuel Consumed", "L");
const distance = column("distance", "Distance", "Km", "Distance(Km)");
const speed = column("speed", "Average Speed", "Km/Hr");

const dailyColumns: Record<TripCategory, readonly Column[]> = {
  [GENERATOR]: [
    date,
    thing,
    column("runhour", "Runhour", "HH:MM:SS"),
    trips,
    consumed,
    column("enrg_gen", "Energy Generated", "kWh"),
    column("start_energy", "Start Energy", "kWh"),
    column("end_energy", "End Energy", "kWh"),
    column("mileage", "Fuel consumption per Hr", "L/Hr", "Fuel consumption per hr (Litre/Hr)"),
    column("start_fuel", "Start Fuel", "L"),
    column("end_fuel", "End Fuel", "L"),
    column("fuel_per_enrg", "Fuel Consumed per unit kWh", "L/kWh"),
    column("enrg_per_fuel", "Energy Generated per unit Litre Fuel Consumed", "kWh/L"),
    column("load_percentage", "Load", "%"),
    column("fuel_filled", "Fuel Filled", "L"),
    column("fuel_drained", "Fuel Drained", "L"),
  ],
  [VEHICLE]: [
    serial,
    thing,
    date,
    trips,
    distance,
    column("rnhr", "Runhour", "HH:MM:SS"),
    column("start_fuel", "Fuel Before", "L"),
    consumed,
    column("remaining_fuel", "Fuel After", "L"),
    column("mileage", "Mileage", "Km/L"),
    speed,
  ],
  [ELECTRIC]: [
    serial,
    thing,
    date,
    distance,
    column("rnhr", "Runhour", "HH:MM:SS", "Runhour(HH:MM:SS)"),
    speed,
  ],
};

export const getDailyCatwiseColumns = (category: TripCategory, viewer: ColumnViewer) =>
  columnsFor(dailyColumns[category], category, viewer);
