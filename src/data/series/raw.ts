import { numberOf, listOf } from "../lenient";
import type { ThingDataRow } from "../records";
import { groupByThing, valueOf, type SeriesByThing, type SeriesPoint } from "./points";

/** One point per row. A window puts empty points at its ends, so that the time axis spans it. */
export function buildRawGraphSeries(
  rows?: readonly ThingDataRow[] | null,
  thing_ids: readonly number[] = [],
  keys: readonly string[] = [],
  from = 0,
  upto = 0,
): SeriesByThing {
  const series: SeriesByThing = {};
  const given = listOf(rows);
  if (given.length === 0) return series;
  const rowsOfThings = groupByThing(given);

  for (const thing_id of thing_ids) {
    series[thing_id] = {};
    for (const key of keys) {
      const points: SeriesPoint[] = from ? [[from * 1000, null]] : [];
      for (const row of rowsOfThings.get(thing_id) ?? []) {
        points.push([Math.floor(numberOf(row.time)) * 1000, valueOf(row.parameter_values?.[key])]);
      }
      if (upto) points.push([upto * 1000, null]);
      series[thing_id][key] = points;
    }
  }
  return series;
}
