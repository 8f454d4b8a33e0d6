import { ratioOf } from "@/data/days";
import { decimals, runTime, spacedRunTime, withUnit } from "@/data/days/texts";
import { knownTotal, measuresFuel, totalOf } from "@/data/days/totals";
import { type Mission, type Thing, ThingCategoryId } from "@/data/records";
import { averageSpeedOf, burnsFuel, tripNumbersOf } from "@/data/trips";
import { type NumberedRun, runsOfThings } from "../../figures/runs";
import { unlessZero } from "../../figures/texts";
import { type Column, columnsOf, type ReportBuilder, type SummaryItem } from "../../framework/builder";
import { listedTrips, tripColumns } from "./trip-list";

const isTanker = ({ category }: Thing) => category === ThingCategoryId.tankerTruck;

/** Other programs read a tanker's file by these titles. */
const tankerFileTitles: Partial<Record<string, string>> = {
  distance: "Distance(Km)",
  runhour: "Runhour(HH:MM:SS)",
  start_fuel: "Fuel Level Before Trip(L)",
  end_fuel: "Fuel Level After Trip(L)",
  mileage: "Mileage(L/Km)",
};

function columnsFor(vehicle: Thing, isFile: boolean): Column[] {
  const tanker = isTanker(vehicle);
  const columns = columnsOf({
    on_time: tanker ? "On Time" : "Start Time",
    off_time: tanker ? "Off Time" : "End Time",
    distance: "Distance (Km)",
    runhour: "Runhour (HH:MM:SS)",
    ...(burnsFuel(vehicle) && {
      start_fuel: tanker ? "Fuel Level Before Trip (L)" : "Fuel Before Trip (L)",
      fuel_cons: "Fuel Consumed (L)",
      end_fuel: tanker ? "Fuel Level After Trip (L)" : "Fuel After Trip (L)",
      mileage: isFile ? "Mileage (L/Km)" : "Mileage (Km/L)",
    }),
    speed: "Average Speed (Km/Hr)",
    ...(!burnsFuel(vehicle) && { vbat_consumed: "Battery Consumed (%)" }),
  });
  const fileTitles = tanker ? tankerFileTitles : {};
  return [
    ...tripColumns(isFile),
    ...columns.map((column) => ({ ...column, fileTitle: fileTitles[column.dataIndex] })),
    { dataIndex: "details", title: "Details", link: "Details" },
  ];
}

function detailsPageOf({ number, mission, start, end }: NumberedRun, vehicle: Thing): string {
  const query = `trip=${number}&trip_id=${mission.Id}&thing_id=${vehicle.id}&start_time=${start}&end_time=${end}`;
  return `reports/${isTanker(vehicle) ? "tanker-truck" : "fleet"}/trip-reports/details?${query}`;
}

function figuresOf(trip: NumberedRun, vehicle: Thing, isFile: boolean) {
  const { distance, seconds, startFuel, fuel, endFuel, speed, battery } = tripNumbersOf(trip.values, vehicle);
  const figure = (value: number | undefined) => decimals(unlessZero(value, isFile));
  return {
    distance: figure(distance),
    runhour: spacedRunTime(seconds),
    start_fuel: decimals(startFuel),
    fuel_cons: figure(fuel),
    end_fuel: figure(endFuel),
    mileage: figure(isFile ? ratioOf(fuel, distance) : ratioOf(distance, fuel)),
    speed: figure(speed),
    vbat_consumed: figure(battery),
  };
}

function summaryOf(trips: NumberedRun[], count: number, vehicle: Thing, isFile: boolean): SummaryItem[] {
  const distance = totalOf(trips, "distance_travelled");
  const seconds = totalOf(trips, "calculated_runhour");
  const fuel = knownTotal(totalOf(trips, "fuel_consumption"), measuresFuel(vehicle));
  return [
    { name: "Total Distance", value: withUnit(distance, "Km") },
    { name: "Total Runhour", value: `${runTime(seconds)} Hrs` },
    ...(burnsFuel(vehicle) ? [{ name: "Total Fuel Consumed", value: withUnit(fuel, "L") }] : []),
    {
      name: "Average Speed",
      value: withUnit(averageSpeedOf(distance, seconds) ?? 0, isFile ? "km/Hr" : "Km/Hr"),
    },
    { name: "Total Trips", value: count },
    { name: "Avg. Trip Distance", value: withUnit(ratioOf(distance, trips.length), "Km") },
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
        rows: trips.map((trip) => ({
          ...trip.cells,
          ...figuresOf(trip, vehicle, isFile),
          details: isFile ? undefined : detailsPageOf(trip, vehicle),
        })),
      };
    });
  },
};
