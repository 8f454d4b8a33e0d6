import { type Column, column, columnsFor, type ColumnViewer } from "../columns";
import { ELECTRIC, GENERATOR, type TripCategory, VEHICLE } from "../kinds";

/** The cell reads what the platform sorts by, such as "speed,max". */
function figure(sorter_key: string, ...names: Parameters<typeof column>): Column {
  const [key = "", attribute = ""] = sorter_key.split(",");
  return { ...column(...names), sorter_key, source: [key, attribute] };
}

const unsorted = (one: Column): Column => ({ ...one, sorter_key: undefined });

const runhour = figure("calculated_runhour,sum", "runhour", "Runhour", "HH:MM:SS");
const consumed = figure("fuel_consumption,sum", "fuel_cons", "Fuel Consumed", "L");
const distance = figure("distance_travelled,sum", "distance", "Distance", "Km");
const speed = figure("speed,avg", "speed", "Average Speed", "Km/Hr");
const topSpeed = figure("speed,max", "top_speed", "Top Speed", "Km/Hr");

export const tripFigures: Record<TripCategory, readonly Column[]> = {
  [GENERATOR]: [
    runhour,
    figure("fuel_litre,initial", "start_fuel", "Start Fuel", "L"),
    consumed,
    figure("fuel_litre,snapshot", "end_fuel", "End Fuel", "L"),
    figure("fuel_filled,sum", "fuel_filled", "Fuel Filled", "L"),
    figure("fuel_theft,sum", "fuel_theft", "Fuel Drained", "L"),
    figure(
      "fuel_consumption_p_calculated_runhour,snapshot",
      "fuel_cons_per_hr",
      "Fuel consumption per Hr",
      "L/Hr",
    ),
    figure("calculated_energy,sum", "energy_generated", "Energy Generated", "kWh"),
    figure(
      "fuel_consumption_p_calculated_energy,snapshot",
      "fuel_cons_per_kwh",
      "Fuel Consumed per unit kWh",
      "L/kWh",
    ),
    figure(
      "calculated_energy_p_fuel_consumption,snapshot",
      "enrg_per_litre",
      "Energy Generated per unit Litre fuel consumption",
      "kWh/L",
    ),
    figure("load_percentage,avg", "load_percentage", "Load", "%", "Load %"),
    figure("load_percentage,max", "peak_load", "Peak Load", "%", "Peak Load %"),
    ...[
      figure(
        "th_fuel_consumption,sum",
        "exp_fuel_consumption",
        "Expected fuel consumption",
        "L",
        "Expected Fuel Consumption (L)",
      ),
      figure(
        "th_fuel_consumption_p_calculated_runhour,snapshot",
        "exp_fuel_consumption_per_hour",
        "Expected fuel consumption per Hr",
        "L/Hr",
      ),
    ].map(unsorted),
  ],
  [VEHICLE]: [
    distance,
    runhour,
    figure("fuel_litre,initial", "start_fuel", "Fuel Before Trip", "L"),
    consumed,
    figure("fuel_litre,snapshot", "end_fuel", "Fuel After Trip", "L"),
    figure("distance_travelled_p_fuel_consumption,snapshot", "mileage", "Mileage", "Km/L"),
    speed,
    topSpeed,
  ],
  [ELECTRIC]: [
    distance,
    runhour,
    topSpeed,
    speed,
    figure("vbat_consumed,sum", "vbat_consumed", "Battery Consumed", "%"),
  ],
};

/** They say which trip a row is. */
export const namingColumns: readonly Column[] = [
  column("sl_no", "Sl No"),
  column("thing_name", "Thing"),
  { ...column("on_time", "Start Time"), sorter_key: "tsk_actual_start_time" },
  { ...column("off_time", "End Time"), sorter_key: "tsk_actual_end_time" },
];

export const getTripsCatwiseColumns = (category: TripCategory, viewer: ColumnViewer) =>
  columnsFor([...namingColumns, ...tripFigures[category], column("tags", "Tags")], category, viewer);
