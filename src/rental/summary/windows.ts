import { listOf } from "@/data/lenient";
import type { RentalOrder } from "@/data/records";
import { addTime, endOf, startOf, type TimeRange } from "@/data/time";

const MOST_DAYS = 30;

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
function rentedSpanOf(order: RentalOrder, thing_id?: number) {
  const own = order.billing_type === "uniform" ? undefined : order.things?.find(({ id }) => id === thing_id);
  // Of a machine that stays as long as all the others its end is the agreed one, too.
  const wentBack = own?.end_time !== order.end_date ? own?.end_time : undefined;
  return overlapOf([order.start_date ?? Infinity, rentalEndOf(order)], own?.start_time, wentBack);
}

/** The last thirty days of a rental, or of one of its generators; nothing before it has begun. */
export function getFromUptoTime(order: RentalOrder, thing_id: number | undefined, at: number) {
  const rented = rentedSpanOf(order, thing_id);
  const span = rented && overlapOf(rented, 0, at);
  return span && overlapOf(span, addTime(span[1], -MOST_DAYS, "day"));
}

export interface RunsRequest {
  things: number[];
  range: TimeRange;
  rented: TimeRange;
}

/** Things that were rented together are asked for together; the others each for its own time. */
export function requestsOf(order: RentalOrder, thing_id: number | undefined, asked: TimeRange) {
  const ids = listOf(order.things).flatMap(({ id }) => (thing_id === undefined || id === thing_id ? id : []));
  const groups = order.billing_type === "uniform" && ids.length > 0 ? [ids] : ids.map((id) => [id]);
  return groups.flatMap((things): RunsRequest[] => {
    const rented = rentedSpanOf(order, things[0]);
    const range = rented && overlapOf(asked, ...rented);
    return range ? [{ things, range, rented }] : [];
  });
}

/**
 * The days of a request. The sum of a day in which the rental began or ended would hold another
 * renter's hours, so of such a day there is only the rented part.
 */
export function daysOf({ range: [from, upto], rented: [start, end] }: RunsRequest) {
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
