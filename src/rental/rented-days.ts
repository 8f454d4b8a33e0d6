import { isEqual, uniq } from "es-toolkit";
import { sumOfKnown, Values } from "@/data/days";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type RentalOrder, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { groupByThing } from "@/data/series";
import { customerZone, endOf, nearestDay, now, startOf, type TimeRange } from "@/data/time";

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

/** When a machine joined its order after the others, and when it went back before them. */
function ownTimesOf({ billing_type, things, start_date, end_date }: RentalOrder, thing_id?: number) {
  const own = billing_type === "uniform" ? undefined : things?.find(({ id }) => id === thing_id);
  // Of one that comes and goes with the others these are the agreed times, which needn't be the real ones.
  return {
    joined: own?.start_time === start_date ? undefined : own?.start_time,
    wentBack: own?.end_time === end_date ? undefined : own?.end_time,
  };
}

/** When a rental's machines, or one of them, are the renter's. One that goes on ends in infinity. */
export function rentedSpanOf(order: RentalOrder, thing_id?: number) {
  const { joined, wentBack } = ownTimesOf(order, thing_id);
  return overlapOf([order.start_date ?? Infinity, rentalEndOf(order)], joined, wentBack);
}

/** Its own time is over: unless the renter keeps it longer, it stays on its order for the bill alone. */
export function hasGoneBack(order: RentalOrder, thing_id: number) {
  const { wentBack } = ownTimesOf(order, thing_id);
  return Boolean(wentBack && wentBack <= now());
}

/**
 * Whether one of an order's machines is at the renter now. Before and after it is somebody else's. Its own end may
 * be the agreed one, beyond which it is kept: from then on it counts who has it now (`current_assigned_customer`).
 */
export const isOut = (order: RentalOrder, thing_id: number, renter?: number) =>
  order.rent_status === "ongoing" &&
  (ownTimesOf(order, thing_id).joined ?? 0) <= now() &&
  (!hasGoneBack(order, thing_id) || (Boolean(renter) && Number(renter) === Number(order.customer_id)));

/** The user's day under which the platform's day around an instant is shown. */
const dayAround = (at: number) => nearestDay(startOf("day", at, customerZone()));

/**
 * The days of a range, from the start of the first to the end of the last. A rental begins and ends with
 * the customer's days, and for a user in another zone still bears their dates.
 */
export function shownDays([from, upto]: TimeRange, [start, end]: TimeRange): TimeRange {
  // For a user further west, the first day may not have begun yet.
  const last = upto < end ? Math.max(upto, dayAround(start)) : dayAround(end);
  return [from > start ? startOf("day", from) : dayAround(start), endOf("day", last)];
}

/**
 * The days in whose midst a rental began or ended. Their sums would hold another renter's hours, so of
 * each there is only the rented part, if any.
 */
function sharedDaysOf([start, end]: TimeRange) {
  const zone = customerZone();
  const days = uniq([start, end].filter(Number.isFinite).map((at) => startOf("day", at, zone)));
  return days.flatMap((day) => {
    const whole: TimeRange = [day, endOf("day", day, zone)];
    const part = overlapOf(whole, start, end);
    return isEqual(part, whole) ? [] : [{ time: nearestDay(day), part }];
  });
}

/** One row for each thing, like a day's, of the hours that lie wholly in a part of that day. */
async function partOfDay(
  ids: ClientApplication,
  things: number[],
  { time, part }: ReturnType<typeof sharedDaysOf>[number],
  keys: string[],
) {
  if (!part) return [];
  const { hour } = AggregationPeriod;
  const rows = await getThingRows(ids, things, part, hour, keys, ["sum"]);
  const own = rows.filter((row) => row.time >= part[0] && row.time + hour - 1 <= part[1]);
  return [...groupByThing(own)].map(([thing_id, hours]): ThingDataRow => {
    const sumOf = (key: string) => ({
      sum: sumOfKnown(hours.map((row) => new Values(row.parameter_values).sum(key))),
    });
    const parameter_values = Object.fromEntries(keys.map((key) => [key, sumOf(key)]));
    return { thing_id, time, parameter_values };
  });
}

/** What things did on each rented day. A row bears the time of its day's start. */
export async function getRentedDays(
  ids: ClientApplication,
  { things, range, rented }: RentedDays,
  keys: string[],
) {
  const days = shownDays(range, rented);
  const shared = sharedDaysOf(rented).filter(({ time }) => time >= days[0] && time <= days[1]);
  const [whole, ...parts] = await Promise.all([
    getThingRows(ids, things, days, AggregationPeriod.day, keys, ["sum"]),
    ...shared.map((day) => partOfDay(ids, things, day, keys)),
  ]);
  return [...whole.filter((row) => !shared.some(({ time }) => time === row.time)), ...parts.flat()];
}
