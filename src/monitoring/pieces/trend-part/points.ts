import { mapValues, pick } from "es-toolkit";
import { getThingRows, payloadRawDataFunc, type LiveBucket } from "@/data/live";
import { AggregationPeriod, type ParameterAttribute } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import {
  buildAggregatedGraphSeries,
  buildRawGraphSeries,
  type SeriesPoint,
  wholePeriods,
} from "@/data/series";
import { now } from "@/data/time";
import type { TrendRange, TrendSeries } from "./description";

export interface TrendPoints {
  /** By the key of the parameter. */
  points: Record<string, SeriesPoint[]>;
  /** What goes on live; nothing in a range that is over. */
  liveKeys: string[];
}

const LONGEST_OF_HOURS = 3 * 86_400;

/** "Last 24 hours" moves along. */
const sinceThen = (points: readonly SeriesPoint[], from: number): SeriesPoint[] => [
  [from * 1000, null],
  ...points.filter(([at]) => at > from * 1000),
];

/** Rejects when a part of them can't be had. For a renewal the readings that are known stay, since they go on live. */
export async function loadTrends(
  ids: ClientApplication,
  thing_id: number,
  series: readonly TrendSeries[],
  { window, isRaw }: TrendRange,
  isAlwaysDaily = false,
  known?: TrendPoints,
): Promise<TrendPoints> {
  const asked = now();
  const range = window();
  const [from, upto] = range;
  const isOver = upto < asked;
  if (known && isOver) return known;
  const period =
    isAlwaysDaily || upto - from > LONGEST_OF_HOURS ? AggregationPeriod.day : AggregationPeriod.hour;
  const keysOf = (test: (one: TrendSeries) => unknown) => series.filter(test).map(({ key }) => key);
  const raw = keysOf(({ kind }) => kind === "level" && isRaw);

  async function readings(keys: string[]) {
    if (keys.length === 0) return {};
    if (known) return mapValues(pick(known.points, keys), (points) => sinceThen(points, from));
    const rows = await getThingRows(ids, [thing_id], range, AggregationPeriod.raw, keys);
    // Without any reading the first live one still needs a line to join.
    const orNone = rows.length > 0 ? rows : [{ thing_id, time: from, parameter_values: {} }];
    return buildRawGraphSeries(orNone, [thing_id], keys, from, upto)[thing_id];
  }

  async function byPeriod(keys: string[], step: AggregationPeriod, attribute: ParameterAttribute) {
    if (keys.length === 0) return {};
    const whole = wholePeriods(range, step);
    const rows = await getThingRows(ids, [thing_id], whole, step, keys, [attribute]);
    return buildAggregatedGraphSeries(rows, [thing_id], keys, ...whole, step, attribute)[thing_id];
  }

  const averaged = keysOf(({ kind, bySnapshot }) => kind === "level" && !isRaw && !bySnapshot);
  const hourly = keysOf(({ bySnapshot }) => bySnapshot && !isRaw);
  const summed = keysOf(({ kind }) => kind === "sum");
  const parts = await Promise.all([
    readings(raw),
    byPeriod(averaged, period, "avg"),
    byPeriod(hourly, AggregationPeriod.hour, "snapshot"),
    byPeriod(summed, period, "sum"),
  ]);
  return { points: Object.assign({}, ...parts), liveKeys: isOver ? [] : raw };
}

/** The same record where the messages add nothing. */
export function withLivePoints(trends: TrendPoints, thing_id: number, { raw_data }: LiveBucket): TrendPoints {
  let { points } = trends;
  // Readings begin with an empty point at the start of their range.
  const [start = 0] = points[trends.liveKeys[0] ?? ""]?.[0] ?? [];
  for (const message of raw_data) {
    // After an outage a machine sends what it has stored, also of the day before.
    if (message.time * 1000 < start) continue;
    const options = { zeroCounts: true };
    points = payloadRawDataFunc({ [thing_id]: points }, message, thing_id, trends.liveKeys, options)![
      thing_id
    ]!;
  }
  return points === trends.points ? trends : { ...trends, points };
}
