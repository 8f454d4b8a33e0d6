import { ratioOf } from "@/data/days";
import { decimals, runHours, spacedRunTime, withUnit } from "@/data/days/texts";
import { perHour, totalOf } from "@/data/days/totals";
import { type Mission, type Thing, ThingCategoryId } from "@/data/records";
import { burnsFuel, tripNumbersOf } from "@/data/trips";
import { type NumberedRun, runsOfThings } from "../../figures/runs";
import { unlessZero } from "../../figures/texts";
import { columnsOf, type ReportBuilder, type SummaryItem } from "../../framework/builder";
import { type ListedTrip, listedTrips, tripColumns } from "./trip-list";

const isTanker = ({ category }: Thing) => category === ThingCategoryId.tankerTruck;

function columnsFor(vehicle: Thing, isFile: boolean) {
  const [tanker, hasFuel] = [isTanker(vehicle), burnsFuel(vehicle)];
  const level = tanker ? "Fuel Level" : "Fuel";
  /** Other programs read a tanker's file by the second title. */
  const titles = (title: string, fileTitle: string) => ({ title, ...(tanker && { fileTitle }) });
  return [
    ...tripColumns(isFile),
    ...columnsOf<ReturnType<typeof rowOf>>({
      on_time: tanker ? "On Time" : "Start Time",
      off_time: tanker ? "Off Time" : "End Time",
      distance: titles("Distance (Km)", "Distance(Km)"),
      runhour: titles("Runhour (HH:MM:SS)", "Runhour(HH:MM:SS)"),
      start_fuel: hasFuel && titles(`${level} Before Trip (L)`, "Fuel Level Before Trip(L)"),
      fuel_cons: hasFuel && "Fuel Consumed (L)",
      end_fuel: hasFuel && titles(`${level} After Trip (L)`, "Fuel Level After Trip(L)"),
      mileage: hasFuel && titles(isFile ? "Mileage (L/Km)" : "Mileage (Km/L)", "Mileage(L/Km)"),
      speed: "Average Speed (Km/Hr)",
      vbat_consumed: !hasFuel && "Battery Consumed (%)",
      details: { title: "Details", link: "Details" },
    }),
  ];
}

function detailsPageOf({ number, mission, start, end }: NumberedRun, vehicle: Thing): string {
  const query = `trip=${number}&trip_id=${mission.Id}&thing_id=${vehicle.id}&start_time=${start}&end_time=${end}`;
  return `reports/${isTanker(vehicle) ? "tanker-truck" : "fleet"}/trip-reports/details?${query}`;
}

function rowOf(trip: ListedTrip, vehicle: Thing, isFile: boolean) {
  const { distance, seconds, startFuel, fuel, endFuel, speed, battery } = tripNumbersOf(trip.values, vehicle);
  const figure = (value: number | undefined) => decimals(unlessZero(value, isFile));
  return {
    ...trip.cells,
    distance: figure(distance),
    runhour: spacedRunTime(seconds),
    start_fuel: decimals(startFuel),
    fuel_cons: figure(fuel),
    end_fuel: figure(endFuel),
    mileage: figure(isFile ? ratioOf(fuel, distance) : ratioOf(distance, fuel)),
    speed: figure(speed),
    vbat_consumed: figure(battery),
    details: isFile ? undefined : detailsPageOf(trip, vehicle),
  };
}

function summaryOf(trips: NumberedRun[], count: number, vehicle: Thing, isFile: boolean): SummaryItem[] {
  const distance = totalOf(trips, "distance_travelled");
  const seconds = totalOf(trips, "calculated_runhour");
  const fuel = { name: "Total Fuel Consumed", value: withUnit(totalOf(trips, "fuel_consumption"), "L") };
  return [
    { name: "Total Distance", value: withUnit(distance, "Km") },
    { name: "Total Runhour", value: runHours(seconds) },
    ...(burnsFuel(vehicle) ? [fuel] : []),
    {
      name: "Average Speed",
      value: withUnit(perHour(distance, seconds) ?? 0, isFile ? "km/Hr" : "Km/Hr"),
    },
    { name: "Total Trips", value: count },
    { name: "Avg. Trip Distance", value: withUnit(distance / count, "Km") },
  ];
}

/** The trips of cars and of tanker trucks. */
export const vehicleTrips: ReportBuilder<Mission[]> = {
  name: "vehicle trips",
  build(missions, vehicles, { isFile }) {
    const runsOf = runsOfThings(missions);
    return vehicles.map((vehicle) => {
      const runs = runsOf(vehicle.id);
      const trips = listedTrips(runs, isFile);
      // The screen also counts a trip that still goes on.
      const count = (isFile ? trips : runs).length;
      return {
        thing: vehicle,
        summary: count > 0 ? summaryOf(trips, count, vehicle, isFile) : [],
        columns: columnsFor(vehicle, isFile),
        rows: trips.map((trip) => rowOf(trip, vehicle, isFile)),
      };
    });
  },
};
