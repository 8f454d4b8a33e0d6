import { getAqiParameters } from "@/data/air-quality";
import { isPellmoraThing } from "@/data/categories";
import type { ClientApplication } from "@/data/requests/endpoint";
import { numberOf } from "@/data/lenient";
import { getThingRows } from "@/data/live";
import {
  AggregationPeriod,
  type AggregateValues,
  type ParameterAttribute,
  type Thing,
  type ThingDataRow,
} from "@/data/records";
import { endOf, startOf, type TimeRange } from "@/data/time";

const DAY = 86_400;

/** The index of one hour, and the pollutant that decided it. */
export interface AqiHour {
  time: number;
  /** Absent where none could be worked out. */
  aqi?: number;
  responsible_parameter?: string;
}

/** This hour and the 24 before it. */
export const aqiWindow = (): TimeRange => [startOf("hour") - DAY, endOf("hour")];

export function aqiHourOf({ time, parameter_values }: ThingDataRow): AqiHour {
  const { value, responsible_parameter } = (parameter_values["aqi"] ?? {}) as AggregateValues;
  const aqi = numberOf(value);
  return { time, aqi: aqi >= 0 ? aqi : undefined, responsible_parameter };
}

/** The hours of each station, oldest first. */
export async function fetchAqiHours(
  ids: ClientApplication,
  thing_ids: number[],
): Promise<Partial<Record<number, AqiHour[]>>> {
  const attributes: ParameterAttribute[] = ["value", "responsible_parameter"];
  const rows = await getThingRows(ids, thing_ids, aqiWindow(), AggregationPeriod.hour, ["aqi"], attributes);
  const hours: Partial<Record<number, AqiHour[]>> = {};
  for (const row of [...rows].sort((one, other) => one.time - other.time)) {
    (hours[row.thing_id] ??= []).push(aqiHourOf(row));
  }
  return hours;
}

/** The index of the newest hour, by thing: for the brand's stations, which show it. */
export async function fetchHourlyAqi(
  ids: ClientApplication,
  things: readonly Thing[],
  vendor_id: number | undefined,
): Promise<Partial<Record<number, number>>> {
  const stations = things
    .filter((thing) => isPellmoraThing(thing.category, vendor_id) && getAqiParameters(thing).length > 0)
    .map(({ id }) => id);
  const hours = Object.entries(await fetchAqiHours(ids, stations));
  return Object.fromEntries(hours.map(([id, ofOne = []]) => [id, ofOne[ofOne.length - 1]?.aqi]));
}
