import type { ClientApplication } from "@/data/requests/endpoint";
import { litresOf, parameterOf } from "@/data/generator-figures";
import { dailyKeys, getThingRows, type LiveBucket } from "@/data/live";
import { AggregationPeriod, type Thing } from "@/data/records";
import { replyIn, settled, shareOf, type Outcome } from "@/data/requests/outcome";
import { buildAggregatedGraphSeries, type SeriesByThing, type SeriesPoint } from "@/data/series";
import { daysOf, previous, today, type TimeRange } from "@/data/time";
import { withLiveDays, type Days } from "../days";
import type { TankOptions } from "../options";
import { addReadings, drawnReadings, readingsOf } from "../readings";

/** What a generator did in some days. */
export interface Span extends Days {
  /** Seconds that a row covers. */
  period: AggregationPeriod;
  /** Moment by moment, for a week at most. */
  readings?: SeriesByThing;
  /** Today stands beside yesterday; other days stand alone. */
  yesterday?: Outcome<Days>;
}

/** In days, of which one may have 25 hours. */
const LONGEST_OF_READINGS = 7;
const LONGEST_OF_HOURS = 30;
const readingKeys = ["mc_st", "fuel", "fuel_raw"];

export async function loadSpan(ids: ClientApplication, thing_id: number, range: TimeRange): Promise<Span> {
  const { length } = daysOf(range);
  const period = length > LONGEST_OF_HOURS ? AggregationPeriod.day : AggregationPeriod.hour;
  const hasReadings = length <= LONGEST_OF_READINGS;
  const [rows, readings] = await Promise.all([
    getThingRows(ids, [thing_id], range, period, [...dailyKeys, "fuel"], ["sum", "avg"]),
    hasReadings ? getThingRows(ids, [thing_id], range, AggregationPeriod.raw, readingKeys) : [],
  ]);
  return {
    range,
    period,
    rows,
    readings: hasReadings ? readingsOf(readings, thing_id, readingKeys) : undefined,
  };
}

/**
 * Both days by their hours: days of the platform are the customer's, and would count a part of the night
 * twice or not at all for a user in another zone.
 */
export async function loadToday(ids: ClientApplication, thing_id: number): Promise<Span> {
  const range = previous("day");
  const [span, rows] = await Promise.all([
    loadSpan(ids, thing_id, today()),
    settled(getThingRows(ids, [thing_id], range, AggregationPeriod.hour, dailyKeys, ["sum"])),
  ]);
  return { ...span, yesterday: shareOf(rows, (reply) => ({ range, rows: reply })) };
}

/** Its last hour may go on after midnight: in some zones hours begin at half past. */
function withLiveYesterday(span: Span, hr_data: LiveBucket["hr_data"]): Span {
  const days = replyIn(span.yesterday);
  const reply = days && withLiveDays(days, hr_data, "hour");
  return reply === days ? span : { ...span, yesterday: shareOf(span.yesterday, () => reply!) };
}

export function withLiveData(
  span: Span,
  { raw_data, hr_data, day_data }: LiveBucket,
  thing_id: number,
  isSensorFirst?: boolean,
): Span {
  const renewed =
    span.period === AggregationPeriod.hour
      ? withLiveDays(withLiveYesterday(span, hr_data), hr_data, "hour")
      : withLiveDays(span, day_data);
  const readings =
    span.readings && addReadings(span.readings, raw_data, thing_id, readingKeys, isSensorFirst);
  return readings === span.readings ? renewed : { ...renewed, readings };
}

export const pointsOf = (
  { rows, range, period }: Span,
  { id }: Thing,
  key: string,
  attribute: "sum" | "avg",
): SeriesPoint[] => buildAggregatedGraphSeries(rows, [id], [key], ...range, period, attribute)[id]![key]!;

/** 1 while it ran, 0 while it stood. */
export function runPoints(span: Span, thing: Thing): SeriesPoint[] {
  const { readings, range } = span;
  if (readings) return drawnReadings(readings, thing, "mc_st", range);
  return pointsOf(span, thing, "calculated_runhour", "sum").map(([at, seconds]) => [
    at,
    seconds === null ? null : Number(seconds > 0),
  ]);
}

/** Litres in the tank, or per cent where nobody knows its size. */
export function fuelPoints(span: Span, thing: Thing, first: TankOptions["level"]): SeriesPoint[] {
  const { readings, range } = span;
  const key = first === "sensor" && parameterOf(thing, "fuel_raw") ? "fuel_raw" : "fuel";
  const levels = readings ? drawnReadings(readings, thing, key, range) : pointsOf(span, thing, "fuel", "avg");
  const { capacity } = thing.thing_details ?? {};
  return levels.map(([at, level]) => [at, litresOf(level, capacity) ?? level]);
}
