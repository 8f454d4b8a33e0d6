import { listOf } from "@/data/lenient";
import type { RentalOrder } from "@/data/records";
import { addTime, type TimeRange } from "@/data/time";
import { overlapOf, type RentedDays, rentedSpanOf } from "../rented-days";

const MOST_DAYS = 30;

/** The last thirty days of a rental, or of one of its generators; nothing before it has begun. */
export function getFromUptoTime(order: RentalOrder, thing_id: number | undefined, at: number) {
  const rented = rentedSpanOf(order, thing_id);
  const span = rented && overlapOf(rented, 0, at);
  return span && overlapOf(span, addTime(span[1], -MOST_DAYS, "day"));
}

/** Things that were rented together are asked for together; the others each for its own time. */
export function requestsOf(order: RentalOrder, thing_id: number | undefined, asked: TimeRange) {
  const ids = listOf(order.things).flatMap(({ id }) => (thing_id === undefined || id === thing_id ? id : []));
  const groups = order.billing_type === "uniform" && ids.length > 0 ? [ids] : ids.map((id) => [id]);
  return groups.flatMap((things): RentedDays[] => {
    const rented = rentedSpanOf(order, things[0]);
    const range = rented && overlapOf(asked, ...rented);
    return range ? [{ things, range, rented }] : [];
  });
}
