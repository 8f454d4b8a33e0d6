import { decimals, withUnit } from "@/data/days/texts";
import { numberOf } from "@/data/lenient";
import type { Mission, ParameterAttribute, RentalOrder, TimeFormat } from "@/data/records";
import { formatRunTime, formatTime, formatTimeByPreference, readIsoTime } from "@/data/time";
import { DAY_PATTERN, type Figure } from "../details/figures";

export const testDriveTripParameters = [
  "fuel_litre",
  "calculated_runhour",
  "fuel_consumption",
  "distance_travelled",
  "speed",
  "distance_travelled_p_fuel_consumption",
];

/** "avarage" is spelled so by the platform. */
export const tripSummaryKeys = [
  "total_runhour",
  "total_distance",
  "total_fuel_consumed",
  "avarage_speed",
  "top_speed",
];

export function createSummary(summary: Record<string, unknown>, total_trips: number): Figure[] {
  const seconds = numberOf(summary["total_runhour"]);
  return [
    { name: "Total Trips", value: String(total_trips) },
    { name: "Total Runhour", value: Number.isNaN(seconds) ? "-" : `${formatRunTime(seconds)} Hrs` },
    { name: "Total Distance", value: withUnit(summary["total_distance"], "Km") },
    {
      name: "Avg Trip Distance (Km)",
      value: decimals(numberOf(summary["total_distance"]) / total_trips),
    },
    { name: "Fuel Consumed", value: withUnit(summary["total_fuel_consumed"], "L") },
    { name: "Average Speed", value: withUnit(summary["avarage_speed"], "Km/Hr") },
    { name: "Top Speed", value: withUnit(summary["top_speed"], "Km/Hr") },
  ];
}

export type TripTableRow = ReturnType<typeof tripRowsOf>[number];

/** The first trip of the reply is the latest, and has the highest number. */
export const tripRowsOf = (trips: readonly Mission[], order: RentalOrder, time_format?: TimeFormat) =>
  trips.map(({ Id, StartDate, EndDate, Details }, index) => {
    const valueOf = (key: string, attribute: ParameterAttribute) =>
      Details?.aggregate_data?.[key]?.[attribute];
    const [start, end] = [readIsoTime(StartDate), readIsoTime(EndDate)];
    const clock = (time: number) => (time ? formatTimeByPreference(time_format, time, "HH:mm") : "-");
    const seconds = numberOf(valueOf("calculated_runhour", "sum"));
    return {
      trip_id: Id,
      number: trips.length - index,
      sl_no: `#${trips.length - index}`,
      date: formatTime(start, DAY_PATTERN),
      on_time: clock(start),
      off_time: clock(end),
      beganBefore: start < (order.actual_start_time || Number(order.start_date)),
      // A trip without an end still goes on.
      endedAfter: order.rent_status === "completed" && !(end <= Number(order.end_date)),
      runhour: seconds ? formatRunTime(seconds, " : ") : "",
      distance: decimals(valueOf("distance_travelled", "sum")),
      start_fuel: decimals(valueOf("fuel_litre", "initial")),
      fuel_cons: decimals(valueOf("fuel_consumption", "sum")),
      end_fuel: decimals(valueOf("fuel_litre", "snapshot")),
      mileage: decimals(valueOf("distance_travelled_p_fuel_consumption", "snapshot")),
      speed: decimals(valueOf("speed", "avg")),
    };
  });

/** "Trip 2 Adyar → Guindy [12.00 Kms]", as far as that is known. */
export function getFilterLabel(
  { number, distance }: TripTableRow,
  stops: readonly { address?: string }[],
): string {
  const known = stops.map(({ address }) => address).filter(Boolean);
  const way = known.length > 1 ? ` ${known[0]} → ${known.at(-1)}` : "";
  return `Trip ${number}${way}${distance === "-" ? "" : ` [${distance} Kms]`}`;
}
