import { numberOf, listOf } from "../lenient";
import type { ParameterAttribute, ThingDataRow } from "../records";
import { instantOf, offsetAt, startOf } from "../time";
import { groupByThing, valueOf, type SeriesByThing } from "./points";

const DAY = 86_400;

/** Days follow the user's calendar: on two of them a year the clocks change, and none may get lost. */
const clockOf = (interval: number) =>
  interval % DAY === 0 ? (at: number) => at + offsetAt(at) : (at: number) => at;

/** When the window begins on that clock. A day whose midnight it skips counts from there all the same. */
function beginningOf(from: number, interval: number): number {
  const start = clockOf(interval)(from);
  const isDay = interval % DAY === 0 && from === startOf("day", from);
  return isDay ? Math.floor(start / DAY) * DAY : start;
}

function bucketStarts(start: number, upto: number, interval: number): number[] {
  const count = interval > 0 ? Math.max(0, Math.ceil((clockOf(interval)(upto) - start) / interval)) : 0;
  const starts = Array.from({ length: count }, (_, index) => start + index * interval);
  return interval % DAY === 0 ? starts.map((at) => instantOf(at)) : starts;
}

/** The first row of each bucket. */
function placeRows(rows: readonly ThingDataRow[], start: number, interval: number, count: number) {
  const clock = clockOf(interval);
  const places: (ThingDataRow | undefined)[] = Array.from({ length: count });
  for (const row of rows) {
    const index = Math.floor((clock(numberOf(row.time)) - start) / interval);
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
  aggregation: ParameterAttribute | readonly [ParameterAttribute],
): SeriesByThing {
  const series: SeriesByThing = {};
  if (thing_ids === "all") return series;
  const attribute = typeof aggregation === "string" ? aggregation : aggregation[0];
  const start = beginningOf(from, interval);
  const starts = bucketStarts(start, upto, interval);
  const rowsOfThings = groupByThing(listOf(rows));

  for (const thing_id of thing_ids) {
    const places = placeRows(rowsOfThings.get(thing_id) ?? [], start, interval, starts.length);
    series[thing_id] = Object.fromEntries(
      keys.map((key) => [
        key,
        places.map((row, index) => [starts[index]! * 1000, attributeOf(row, key, attribute)]),
      ]),
    );
  }
  return series;
}

/** For pages that show "no data" instead of an empty chart: without rows there are no series. */
export const buildSeriesOnlyWithRows: typeof buildAggregatedGraphSeries = (rows, ...window) =>
  listOf(rows).length > 0 ? buildAggregatedGraphSeries(rows, ...window) : {};
