import { numberOf } from "@/data/lenient";
import { now } from "@/data/time";

export const StationKind = {
  major_road_junction: 1,
  street_sub_house_front: 2,
  pump_station: 4,
  open_canal: 5,
  gated_canal: 6,
  street_sub_house_front_water: 7,
  major_road_junction_water: 8,
  Bus: 9,
  rainfall: 11,
  pump_station_2: 12,
} as const;

/** A station of a city's flood watch. */
export interface CityStation {
  id: number;
  name: string;
  lat: number;
  long: number;
  /** 1 is online. */
  status_code?: number;
  sub_category: number;
  last_data_send?: number | "";
  status?: string;
  parameters?: { name: string; value: unknown }[];
  rainfall_1?: { value: unknown };
  rainfall_24?: { value: unknown };
}

export type StationStatus =
  | "online"
  | "offline"
  | "shutdown"
  | "online_no_rain"
  | "online_last_hour"
  | "online_last_24_hours";

const pumpStations: number[] = [StationKind.pump_station, StationKind.pump_station_2];
/** They report half as often as the others. */
const streetStations: number[] = [
  StationKind.major_road_junction,
  StationKind.street_sub_house_front,
  StationKind.street_sub_house_front_water,
];
/** All other parameters of a pump station are its pumps. */
const noPumps = ["Penstock Level", "Sump Level", "Rainfall", "Penstock", "Sump"];

const TIMEOUT = 900;

function rainStatus({ status, rainfall_1, rainfall_24 }: CityStation): StationStatus {
  if (status === "offline") return "offline";
  if (numberOf(rainfall_1?.value) > 0) return "online_last_hour";
  return numberOf(rainfall_24?.value) > 0 ? "online_last_24_hours" : "online_no_rain";
}

export function returnPumpStatus(station: CityStation): StationStatus {
  const { sub_category: kind, last_data_send, parameters = [] } = station;
  const age = last_data_send ? now() - last_data_send : Infinity;
  if (kind === StationKind.rainfall) return rainStatus(station);
  if (pumpStations.includes(kind)) {
    if (age > TIMEOUT) return "shutdown";
    return parameters.some(({ name, value }) => value === "ON" && !noPumps.includes(name))
      ? "online"
      : "offline";
  }
  return age < (streetStations.includes(kind) ? 2 * TIMEOUT : TIMEOUT) ? "online" : "offline";
}
