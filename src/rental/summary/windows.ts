import { listOf } from "@/data/lenient";
import type { RentalOrder } from "@/data/records";
import { addTime, type TimeRange } from "@/data/time";

const MOST_DAYS = 30;

export function overlapOf([from, upto]: TimeRange, start = 0, end?: number): TimeRange | undefined {
  const shared: TimeRange = [Math.max(from, start), Math.min(upto, end || Infinity)];
  return shared[0] < shared[1] ? shared : undefined;
}

/** Behind it the machines are somebody else's. */
function rentalEndOf({ rent_status, end_date, update_time }: RentalOrder, at: number) {
  if (rent_status === "completed") return Math.min(at, end_date || update_time || 0);
  // Its end is still the one that was planned; the last change was the cancelling.
  if (rent_status === "cancelled") return Math.min(at, end_date || at, update_time || end_date || 0);
  return Math.min(at, end_date || at);
}

/** The last thirty days of a rental, or of one of its generators; nothing before it has begun. */
export function getFromUptoTime(order: RentalOrder, thing_id: number | undefined, at: number) {
  const own = listOf(order.things).find(({ id }) => id === thing_id);
  const span = overlapOf([order.start_date ?? at, rentalEndOf(order, at)], own?.start_time, own?.end_time);
  return span && overlapOf(span, addTime(span[1], -MOST_DAYS, "day"));
}

/** Things that were rented together are asked for together; the others each for its own time. */
export function requestsOf(order: RentalOrder, thing_id: number | undefined, range: TimeRange) {
  const things = listOf(order.things).filter(({ id }) => thing_id === undefined || id === thing_id);
  if (order.billing_type === "uniform")
    return things.length > 0 ? [{ things: things.map(({ id }) => id), range }] : [];
  return things.flatMap(({ id, start_time, end_time }) => {
    const own = overlapOf(range, start_time, end_time);
    return own ? { things: [id], range: own } : [];
  });
}
