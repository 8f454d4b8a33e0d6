import { numberOf, listOf } from "../lenient";
import type { ParameterAttribute, ThingDataRow } from "../records";
import { groupByThing, valueOf, type SeriesByThing } from "./points";

/** The first row of each bucket. */
function placeRows(rows: readonly ThingDataRow[], from: number, interval: number, count: number) {
  const places: (ThingDataRow | undefined)[] = Array.from({ length: count });
  for (const row of rows) {
    const index = Math.floor((numberOf(row.time) - from) / interval);
    if (index >= 0 && index < count) places[index] ??= row;
  }
  return places;
}

function attributeOf(row: ThingDataRow | undefined, key: string, aggregation: ParameterAttribute) {
  const value = row?.parameter_values?.[key];
  // A plain 0 stands for "nothing measured" here.
  if (!value) return null;
  if (typeof value === "object") return valueOf(value[aggregation]);
  return aggregation === "snapshot" ? valueOf(value) : null;
}

/**
 * One point per bucket of the window, counted from its start and not by the clock. Buckets
 * without a row are gaps, so that all series of a window have the same length.
 */
export function buildAggregatedGraphSeries(
  rows: readonly ThingDataRow[] | null | undefined,
  thing_ids: readonly number[] | "all",
  keys: readonly string[],
  from: number,
  upto: number,
  interval: number,
  aggregation: ParameterAttribute | readonly ParameterAttribute[],
): SeriesByThing {
  const series: SeriesByThing = {};
  if (thing_ids === "all") return series;
  const attribute = typeof aggregation === "string" ? aggregation : aggregation[0];
  const count = interval > 0 ? Math.max(0, Math.ceil((upto - from) / interval)) : 0;
  const rowsOfThings = groupByThing(listOf(rows));

  for (const thing_id of thing_ids) {
    const places = placeRows(rowsOfThings.get(thing_id) ?? [], from, interval, count);
    series[thing_id] = Object.fromEntries(
      keys.map((key) => [
        key,
        places.map((row, index) => [(from + index * interval) * 1000, attributeOf(row, key, attribute)]),
      ]),
    );
  }
  return series;
}
