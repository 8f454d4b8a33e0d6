import { sum } from "es-toolkit";
import { Values } from "@/data/days";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { groupByThing, wholePeriods } from "@/data/series";
import { daysOf, endOf, type TimeRange } from "@/data/time";
import { VOLUME } from "./figures";
import type { FlowPeriod } from "./ranges";

/** Hours of one day as one row for each thing. */
const addedUp = (hours: readonly ThingDataRow[], time: number): ThingDataRow[] =>
  [...groupByThing(hours)].map(([thing_id, rows]) => {
    const sums = rows.flatMap(({ parameter_values }) => new Values(parameter_values).sum(VOLUME) ?? []);
    const volume = sums.length > 0 ? { sum: sum(sums) } : {};
    return { thing_id, time, parameter_values: { [VOLUME]: volume } };
  });

/** What flowed in each hour or day. A day in which the time begins or ends is that of its hours alone. */
export async function loadVolumes(
  ids: ClientApplication,
  things: number[],
  { window, aggrPeriod }: FlowPeriod,
): Promise<ThingDataRow[]> {
  const ask = (range: TimeRange, period: AggregationPeriod) =>
    getThingRows(ids, things, wholePeriods(range, period), period, [VOLUME], ["sum"]);
  if (aggrPeriod !== AggregationPeriod.day) return ask(window, aggrPeriod);

  const [from, upto] = window;
  const isWhole = (day: number) => day >= from && endOf("day", day) <= upto;
  const days = daysOf([from, upto - 1]);
  const whole = days.filter(isWhole);
  const parts = days.filter((day) => !isWhole(day));
  const rows = await Promise.all([
    whole.length > 0 ? ask([whole[0]!, endOf("day", whole[whole.length - 1])], AggregationPeriod.day) : [],
    ...parts.map(async (day) => {
      const part: TimeRange = [Math.max(day, from), Math.min(endOf("day", day), upto)];
      return addedUp(await ask(part, AggregationPeriod.hour), day);
    }),
  ]);
  return rows.flat();
}
