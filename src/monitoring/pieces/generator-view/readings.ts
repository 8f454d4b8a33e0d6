import { payloadRawDataFunc } from "@/data/live";
import type { LatestDataRecord, Thing, ThingDataRow } from "@/data/records";
import { buildRawGraphSeries, type SeriesByThing, type SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import { graphPoints, silenceOf } from "../parameters/figures";

/** The loaded readings of one thing. Live ones can follow even where there were none yet. */
export function readingsOf(
  rows: readonly ThingDataRow[],
  thing_id: number,
  keys: readonly string[],
): SeriesByThing {
  const none = Object.fromEntries(keys.map((key): [string, SeriesPoint[]] => [key, []]));
  return { [thing_id]: { ...none, ...buildRawGraphSeries(rows, [thing_id], keys)[thing_id] } };
}

export const addReadings = (
  readings: SeriesByThing,
  messages: readonly LatestDataRecord[],
  thing_id: number,
  keys: readonly string[],
  isSensorFirst = false,
) =>
  messages.reduce(
    (known, message) =>
      payloadRawDataFunc(known, message, thing_id, keys, { fuel: isSensorFirst, zeroCounts: true }) ?? known,
    readings,
  );

/**
 * The readings of a parameter as a graph draws them: with gaps where the thing was silent. After an outage
 * a machine sends what it has stored, also of the day before.
 */
export function drawnReadings(readings: SeriesByThing, thing: Thing, key: string, range: TimeRange) {
  const points = (readings[thing.id]?.[key] ?? []).filter(([at]) => at >= range[0] * 1000);
  return graphPoints(points, range, 0, silenceOf(thing));
}
