import { sumBy } from "es-toolkit";
import { type DayRows, daysOfThings } from "@/data/days";
import { decimals, runTime, withUnit } from "@/data/days/texts";
import { hasParameter } from "@/data/days/totals";
import type { Thing } from "@/data/records";
import { averageSpeedOf, burnsFuel, type VehicleDay, vehicleDayOf } from "@/data/trips";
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

function summaryOf(days: VehicleDay[], vehicle: Thing): SummaryItem[] {
  const total = (key: "distance" | "seconds" | "fuel") => sumBy(days, (day) => day[key] ?? 0);
  const fuel = hasParameter(vehicle, "fuel_consumption") ? total("fuel") : undefined;
  return [
    { name: "Total Distance", value: withUnit(total("distance"), "Km") },
    { name: "Total Runhour", value: `${runTime(total("seconds"))} Hrs` },
    ...(burnsFuel(vehicle) ? [{ name: "Total Fuel Consumed", value: withUnit(fuel, "L") }] : []),
    {
      name: "Average Speed",
      value: `${decimals(averageSpeedOf(total("distance"), total("seconds")), "0")} km/Hr`,
    },
  ];
}

/** The days of cars and of tanker trucks. */
export const vehicleDays: ReportBuilder<DayRows> = {
  name: "vehicle days",
  build(rows, vehicles, { range, onlyRunDays, isFile }) {
    const daysOf = daysOfThings(rows, range, { onlyRunDays });
    return vehicles.map((vehicle) => {
      const days = daysOf(vehicle.id).map((day) => vehicleDayOf(day, vehicle));
      return {
        thing: vehicle,
        summary: summaryOf(days, vehicle),
        columns: columnsFor(vehicle),
        rows: days.map((day) => rowOf(day, isFile)),
      };
    });
  },
};
