import { mapValues } from "es-toolkit";
import { aqiParam, getAqiParameters } from "@/data/air-quality";
import { isPellmoraThing, isPellmoraVendor } from "@/data/categories";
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
  /** What each pollutant counts on the scale of the index; none where they weren't asked for. */
  subIndices?: Partial<Record<string, number>>;
}

/** This hour and the 24 before it. */
export const aqiWindow = (): TimeRange => [startOf("hour") - DAY, endOf("hour")];

export function aqiHourOf({ time, parameter_values }: ThingDataRow): AqiHour {
  const { value, responsible_parameter } = (parameter_values["aqi"] ?? {}) as AggregateValues;
  const aqi = numberOf(value);
  return { time, aqi: aqi >= 0 ? aqi : undefined, responsible_parameter };
}

const subIndicesOf = ({ parameter_values }: ThingDataRow) =>
  Object.fromEntries(
    aqiParam.flatMap((key) => {
      const index = numberOf((parameter_values[key] as AggregateValues | undefined)?.aqi_subindex);
      return index >= 0 ? [[key, index]] : [];
    }),
  );

/** The hours of each station, oldest first; `hasPollutants` asks for what each of them counts, too. */
export async function fetchAqiHours(
  ids: ClientApplication,
  thing_ids: number[],
  hasPollutants = false,
): Promise<Partial<Record<number, AqiHour[]>>> {
  const keys = hasPollutants ? ["aqi", ...aqiParam] : ["aqi"];
  const attributes: ParameterAttribute[] = ["value", "responsible_parameter"];
  if (hasPollutants) attributes.push("aqi_subindex");
  const rows = await getThingRows(ids, thing_ids, aqiWindow(), AggregationPeriod.hour, keys, attributes);
  const hours: Partial<Record<number, AqiHour[]>> = {};
  for (const row of [...rows].sort((one, other) => one.time - other.time)) {
    const hour = aqiHourOf(row);
    (hours[row.thing_id] ??= []).push(hasPollutants ? { ...hour, subIndices: subIndicesOf(row) } : hour);
  }
  return hours;
}

const newestOf = (hours: Partial<Record<number, AqiHour[]>>) =>
  mapValues(hours, (ofOne = []) => ofOne[ofOne.length - 1]);

const stationsAmong = (things: readonly Thing[], isShown: (thing: Thing) => boolean) =>
  things.filter((thing) => isShown(thing) && getAqiParameters(thing).length > 0).map(({ id }) => id);

/** The index of the newest hour, by thing: for the brand's stations, which show it. */
export async function fetchHourlyAqi(
  ids: ClientApplication,
  things: readonly Thing[],
  vendor_id: number | undefined,
): Promise<Partial<Record<number, number>>> {
  const stations = stationsAmong(things, ({ category }) => isPellmoraThing(category, vendor_id));
  return mapValues(newestOf(await fetchAqiHours(ids, stations)), (hour) => hour?.aqi);
}

/** The newest hour with its pollutants, by thing: lists of the brand's customers colour those of every station. */
export async function fetchNewestAir(
  ids: ClientApplication,
  things: readonly Thing[],
  vendor_id: number | undefined,
): Promise<Partial<Record<number, AqiHour>>> {
  const isShown = ({ category }: Thing) =>
    isPellmoraVendor(vendor_id) || isPellmoraThing(category, vendor_id);
  return newestOf(await fetchAqiHours(ids, stationsAmong(things, isShown), true));
}
