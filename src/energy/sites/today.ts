import { uniq } from "es-toolkit";
import { getThingRows, payloadRawDataFunc } from "@/data/live";
import { AggregationPeriod, type LatestDataRecord, type Thing, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import type { Outcome } from "@/data/requests/outcome";
import { buildRawGraphSeries, type SeriesByThing, type SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import { kpisOf, type Meter } from "./meters";

/** The things of a page that have a card. */
export interface SiteCards {
  meters: Meter[];
  thermometers: Thing[];
  generators: Thing[];
}

/** What the cards show of the day. Each is absent while it is asked for, and may fail alone. */
export interface Today {
  energy?: Outcome<ThingDataRow[]>;
  meterTrends?: Outcome<SeriesByThing>;
  temperatureTrends?: Outcome<SeriesByThing>;
}

export const TEMPERATURE = "temp";

const idsOf = (meters: readonly Meter[]) => meters.map(({ thing }) => thing.id);

/** Live readings follow also where there were none yet, as when the day has just begun. */
async function loadTrends(ids: ClientApplication, things: number[], keys: string[], day: TimeRange) {
  const rows = await getThingRows(ids, things, day, AggregationPeriod.raw, keys);
  const none = Object.fromEntries(keys.map((key): [string, SeriesPoint[]] => [key, []]));
  const series = buildRawGraphSeries(rows, things, keys);
  return Object.fromEntries(things.map((id) => [id, { ...none, ...series[id] }]));
}

export function loadEnergy(ids: ClientApplication, { meters }: SiteCards, day: TimeRange) {
  const energyKeys = uniq(meters.map(({ keys }) => keys.energy));
  return getThingRows(ids, idsOf(meters), day, AggregationPeriod.day, energyKeys, ["sum"]);
}

export function loadMeterTrends(ids: ClientApplication, { meters }: SiteCards, day: TimeRange) {
  const kpiKeys = uniq(meters.flatMap(({ keys }) => kpisOf(keys).map(({ key }) => key)));
  return loadTrends(ids, idsOf(meters), kpiKeys, day);
}

export function loadTemperatureTrends(ids: ClientApplication, { thermometers }: SiteCards, day: TimeRange) {
  const things = thermometers.map(({ id }) => id);
  return loadTrends(ids, things, [TEMPERATURE], day);
}

/** A freezer at 0 °C and a meter without load are readings like any other. */
export function withReadings(
  trends: Outcome<SeriesByThing> | undefined,
  messages: readonly LatestDataRecord[],
) {
  if (trends?.kind !== "done") return trends;
  let series = trends.reply;
  for (const message of messages) {
    const keys = Object.keys(message.data);
    series = payloadRawDataFunc(series, message, message.thing_id, keys, { zeroCounts: true }) ?? series;
  }
  return { ...trends, reply: series };
}
