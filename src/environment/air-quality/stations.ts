import { CustomerSpecificIds } from "@/data/access";
import { aqiParam, getAqiStatus } from "@/data/air-quality";
import { findByThing, type LatestRow } from "@/data/live";
import { RunStatus, type Thing } from "@/data/records";
import { matches } from "@/data/searching";
import { now } from "@/data/time";
import type { AqiHour } from "@/monitoring";

const DAY = 86_400;
const GREY = "808080";

export type HoursByStation = Partial<Record<number, AqiHour[]>>;

/** A station as map and list show it. */
export interface Station {
  id: number;
  name: string;
  category: number;
  lat?: number;
  lng?: number;
  isOnline: boolean;
  /** Of its last data; 0 for none. */
  time: number;
  /** Of its marker, as six hexadecimal digits. */
  colorId: string;
  /** What the list says of its air, where it says anything. */
  air?: { aqi: number; status: string; color: string };
}

export const isNoAqiThing = (id: number) => CustomerSpecificIds.noAqiThing.some((one) => one === id);

export const hasPollutants = (keys: readonly string[]) => keys.some((key) => aqiParam.includes(key));

function stationOf(thing: Thing, row: LatestRow | undefined, hours: readonly AqiHour[] = []): Station {
  const { id, name, category, latitude: lat, longitude: lng } = thing;
  const isOnline = row?.OnOffStatus === RunStatus.running;
  const time = row?.time ?? 0;
  const aqi = hours[hours.length - 1]?.aqi;
  // Without an index nothing is known of the air: that is not "Good".
  const band = aqi === undefined ? undefined : getAqiStatus(aqi);
  const isListed = !isNoAqiThing(id) && (isOnline || time >= now() - DAY);
  return {
    id,
    name,
    category,
    lat,
    lng,
    isOnline,
    time,
    colorId: isOnline && band ? band.color.slice(1) : GREY,
    air: aqi && band && isListed ? { aqi, ...band } : undefined,
  };
}

export const stationsOf = (
  things: readonly Thing[],
  rows: readonly LatestRow[],
  hours: HoursByStation = {},
) => things.map((thing) => stationOf(thing, findByThing(rows, thing.id), hours[thing.id]));

/** By name, capitals first. */
export const stationsFound = (stations: readonly Station[], search: string) =>
  stations
    .filter(({ name }) => matches(name, search))
    .sort((one, other) => Number(one.name > other.name) - Number(one.name < other.name));
