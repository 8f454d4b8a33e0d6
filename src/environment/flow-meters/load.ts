import { clamp, groupBy, uniq } from "es-toolkit";
import { sumOfKnown, Values } from "@/data/days";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { wholePeriods } from "@/data/series";
import { addTime, customerZone, nearestDay, startOf, type TimeRange } from "@/data/time";
import { VOLUME } from "./figures";
import type { FlowPeriod } from "./ranges";

const { day, hour } = AggregationPeriod;

type Ask = (range: TimeRange, period: AggregationPeriod) => Promise<ThingDataRow[]>;

const beginOf = ({ time, began = time }: ThingDataRow) => began;

/** One row for each thing and time. */
const addedUp = (rows: readonly ThingDataRow[]): ThingDataRow[] =>
  Object.values(groupBy(rows, ({ thing_id, time }) => `${thing_id} ${time}`)).map((same) => {
    const sum = sumOfKnown(same.map(({ parameter_values }) => new Values(parameter_values).sum(VOLUME)));
    return { ...same[0]!, parameter_values: { [VOLUME]: { sum } } };
  });

/**
 * Days of a time that begins or ends within one. Whole days are the platform's, which begin at the
 * customer's midnight, and what lies before the first and from the last one on comes by the hour.
 */
async function loadWithParts(ask: Ask, [from, upto]: TimeRange) {
  const ends = [startOf("day", from), startOf("day", upto - 1)] as const;
  // The platform's last day may bear the user's next date.
  const rows = await ask([ends[0], addTime(upto, 1, "day")], day);
  const days = rows.filter((row) => beginOf(row) >= from && beginOf(row) < upto);
  const begins = uniq(days.map(beginOf));
  const first = Math.min(...begins, upto);
  const last = Math.max(...begins, first);
  const hours = await Promise.all([
    first > from ? ask([from, first - 1], hour) : [],
    last < upto ? ask([last, upto - 1], hour) : [],
  ]);
  const dayOf = (at: number) => clamp(nearestDay(startOf("day", at, customerZone())), ...ends);
  return addedUp([
    ...days.filter((row) => beginOf(row) < last),
    ...hours.flat().map((row) => ({ ...row, time: dayOf(row.time) })),
  ]);
}

/** What flowed in each hour or day. */
export async function loadVolumes(
  ids: ClientApplication,
  things: number[],
  { window, aggrPeriod }: FlowPeriod,
): Promise<ThingDataRow[]> {
  const ask: Ask = (range, period) =>
    getThingRows(ids, things, wholePeriods(range, period), period, [VOLUME], ["sum"]);
  if (aggrPeriod !== day) return ask(window, aggrPeriod);
  const [from, upto] = window;
  // Until midnight, or the second before it.
  const isOfWholeDays = from === startOf("day", from) && upto <= startOf("day", upto + 1);
  return isOfWholeDays ? ask([from, upto - 1], day) : loadWithParts(ask, window);
}
