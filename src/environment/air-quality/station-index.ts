import { sortBy } from "es-toolkit";
import { getAqiParameters } from "@/data/air-quality";
import { NO_VALUE } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type AggregateValues, type Thing, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { buildAggregatedGraphSeries, type SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import { aqiHourOf, aqiWindow, type AqiHour } from "@/monitoring";

/** One pollutant's share in the index, hour by hour. */
export interface AqiSubindexTile {
  paramKey: string;
  /** That of the newest hour. */
  indexValue?: number;
  min: string;
  max: string;
  points: SeriesPoint[];
}

/** The last 24 hours of a station's index, and of what it is made of. */
export interface StationIndex {
  hours: AqiHour[];
  tiles: AqiSubindexTile[];
}

export function stationIndexOf(
  thing: Thing,
  reply: readonly ThingDataRow[],
  window: TimeRange,
): StationIndex {
  const rows = sortBy(reply, ["time"]);
  const keys = getAqiParameters(thing);
  const series = buildAggregatedGraphSeries(
    rows,
    [thing.id],
    keys,
    ...window,
    AggregationPeriod.hour,
    "aqi_subindex",
  );
  const tiles = keys.map((paramKey) => {
    const values = rows.map(({ parameter_values }) =>
      numberOf((parameter_values[paramKey] as AggregateValues | undefined)?.aqi_subindex),
    );
    const known = values.filter(Boolean);
    const extreme = (pick: typeof Math.min) => (known.length > 0 ? String(pick(...known)) : NO_VALUE);
    const last = values[values.length - 1];
    return {
      paramKey,
      indexValue: Number.isNaN(last) ? undefined : last,
      min: extreme(Math.min),
      max: extreme(Math.max),
      points: series[thing.id]?.[paramKey] ?? [],
    };
  });
  return { hours: rows.map(aqiHourOf), tiles };
}

export async function getAqiDetailData(ids: ClientApplication, thing: Thing): Promise<StationIndex> {
  const window = aqiWindow();
  const keys = [...getAqiParameters(thing), "aqi"];
  const rows = await getThingRows(ids, [thing.id], window, AggregationPeriod.hour, keys, [
    "sum",
    "value",
    "responsible_parameter",
    "aqi_subindex",
  ]);
  return stationIndexOf(thing, rows, window);
}
