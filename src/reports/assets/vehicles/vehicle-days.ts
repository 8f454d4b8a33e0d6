import { type Day, type DayRows, daysOfThings } from "@/data/days";
import { decimals, runHours, runTime, withUnit } from "@/data/days/texts";
import { hasParameter, perHour, totalOf } from "@/data/days/totals";
import type { Thing } from "@/data/records";
import { burnsFuel, type VehicleDay, vehicleDayOf } from "@/data/trips";
import { unlessZero } from "../../figures/texts";
import { columnsOf, type ReportBuilder, type SummaryItem } from "../../framework/builder";

function columnsFor(vehicle: Thing) {
  const hasFuel = burnsFuel(vehicle);
  return columnsOf<ReturnType<typeof rowOf>>({
    date: "Date",
    distance: "Distance (Km)",
    rnhr: "Runhour (HH:MM:SS)",
    start_fuel: hasFuel && "Start Fuel Level (L)",
    fuel_cons: hasFuel && "Fuel Consumed (L)",
    remaining_fuel: hasFuel && "End Fuel Level (L)",
    speed: "Average Speed (Km/Hr)",
  });
}

function rowOf(day: VehicleDay, isFile: boolean) {
  const figure = (value: number | undefined) => decimals(unlessZero(value, isFile));
  return {
    date: day.date,
    distance: figure(day.distance),
    rnhr: runTime(unlessZero(day.seconds, isFile)),
    start_fuel: figure(day.startFuel),
    fuel_cons: figure(day.fuel),
    remaining_fuel: figure(day.endFuel),
    speed: figure(day.speed),
  };
}

function summaryOf(days: Day[], vehicle: Thing): SummaryItem[] {
  const distance = totalOf(days, "distance_travelled");
  const seconds = totalOf(days, "calculated_runhour");
  const fuel = hasParameter(vehicle, "fuel_consumption") ? totalOf(days, "fuel_consumption") : undefined;
  return [
    { name: "Total Distance", value: withUnit(distance, "Km") },
    { name: "Total Runhour", value: runHours(seconds) },
    ...(burnsFuel(vehicle) ? [{ name: "Total Fuel Consumed", value: withUnit(fuel, "L") }] : []),
    {
      name: "Average Speed",
      value: seconds === 0 ? "0 km/Hr" : withUnit(perHour(distance, seconds), "km/Hr"),
    },
  ];
}

/** The days of cars and of tanker trucks. */
export const vehicleDays: ReportBuilder<DayRows> = {
  name: "vehicle days",
  build(rows, vehicles, { range, onlyRunDays, isFile }) {
    const daysOf = daysOfThings(rows, range, { onlyRunDays });
    return vehicles.map((vehicle) => {
      const days = daysOf(vehicle.id);
      return {
        thing: vehicle,
        summary: summaryOf(days, vehicle),
        columns: columnsFor(vehicle),
        rows: days.map((day) => rowOf(vehicleDayOf(day, vehicle), isFile)),
      };
    });
  },
};
