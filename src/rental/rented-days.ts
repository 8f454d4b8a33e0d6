import { sumOfKnown, Values } from "@/data/days";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type RentalOrder, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { endOf, startOf, type TimeRange } from "@/data/time";

/** What is asked of things that were rented together. */
export interface RentedDays {
  things: number[];
  range: TimeRange;
  /** Of a rental that goes on, the end is infinity. */
  rented: TimeRange;
}

export function overlapOf([from, upto]: TimeRange, start = 0, end?: number): TimeRange | undefined {
  const shared: TimeRange = [Math.max(from, start), Math.min(upto, end || Infinity)];
  return shared[0] < shared[1] ? shared : undefined;
}

/** Behind it the machines are somebody else's. A rental that nobody closes goes on beyond the agreed end. */
function rentalEndOf({ rent_status, end_date, update_time }: RentalOrder) {
  if (rent_status === "completed") return end_date || update_time || 0;
  // Its end is still the one that was planned; the last change was the cancelling.
  if (rent_status === "cancelled") return Math.min(end_date || Infinity, update_time || end_date || 0);
  return Infinity;
}

/** When a rental's machines, or one of them, are the renter's. One that goes on ends in infinity. */
export function rentedSpanOf(order: RentalOrder, thing_id?: number) {
  const own = order.billing_type === "uniform" ? undefined : order.things?.find(({ id }) => id === thing_id);
  // Of a machine that stays as long as all the others its end is the agreed one, too.
  const wentBack = own?.end_time !== order.end_date ? own?.end_time : undefined;
  return overlapOf([order.start_date ?? Infinity, rentalEndOf(order)], own?.start_time, wentBack);
}

/**
 * The days of a request. The sum of a day in which the rental began or ended would hold another
 * renter's hours, so of such a day there is only the rented part.
 */
function daysOf({ range: [from, upto], rented: [start, end] }: RentedDays) {
  const [first, last] = [startOf("day", from), endOf("day", upto)];
  const whole = overlapOf([
    start > first ? endOf("day", from) + 1 : first,
    end < last ? startOf("day", upto) - 1 : last,
  ]);
  const shared = [...new Set([start > first && first, end < last && startOf("day", upto)])];
  const parts = shared.flatMap((day) => {
    const part = day !== false && overlapOf([day, endOf("day", day)], start, end);
    return part ? [part] : [];
  });
  return { whole, parts };
}

/** One row for each thing, like a day's, of the hours that lie wholly in a part of that day. */
async function partOfDay(ids: ClientApplication, things: number[], [from, upto]: TimeRange, keys: string[]) {
  const { hour } = AggregationPeriod;
  const rows = await getThingRows(ids, things, [from, upto], hour, keys, ["sum"]);
  const own = rows.filter(({ time }) => time >= from && time + hour - 1 <= upto);
  return things.map((thing_id): ThingDataRow => {
    const hours = own.filter((row) => row.thing_id === thing_id);
    const sumOf = (key: string) => ({
      sum: sumOfKnown(hours.map((row) => new Values(row.parameter_values).sum(key))),
    });
    const parameter_values = Object.fromEntries(keys.map((key) => [key, sumOf(key)]));
    return { thing_id, time: startOf("day", from), parameter_values };
  });
}

/** What things did on each rented day. A row bears the time of its day's start. */
export async function getRentedDays(ids: ClientApplication, request: RentedDays, keys: string[]) {
  const { whole, parts } = daysOf(request);
  const { day } = AggregationPeriod;
  const rows = await Promise.all([
    whole ? getThingRows(ids, request.things, whole, day, keys, ["sum"]) : [],
    ...parts.map((part) => partOfDay(ids, request.things, part, keys)),
  ]);
  return rows.flat();
}
