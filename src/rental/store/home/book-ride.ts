import { addStoreBooking, getStoreBookings } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { RentalPeriod } from "@/data/records";
import { outcomeOf, replyOf, settled } from "@/data/requests/outcome";
import { wasPaidLate } from "../payment/settle";

const UNANSWERED =
  "No answer came. Please try once more: if this ride is booked already, you pay for that booking.";

/**
 * The order to pay for. A booking of the same ride that was left unpaid, or whose answer was lost, is
 * taken up again: a second one would be paid twice, or find no bike because of the first. For one that was
 * paid late nothing is due, and the rider hears of that first.
 */
export async function bookRide(
  period: RentalPeriod,
): Promise<{ order_id?: number; isPaid?: boolean; message?: string }> {
  const bookings = await outcomeOf(getStoreBookings());
  if (bookings.kind !== "done") return { message: bookings.message };
  const same = listOf(bookings.reply.orders).filter(
    ({ items, start_time, end_time }) =>
      Number(items?.id) === Number(period.id) &&
      Number(start_time) === period.start_time &&
      Number(end_time) === period.end_time,
  );
  if (same.some(wasPaidLate)) return { isPaid: true };
  const due = same.filter(({ status }) => status === "payment_due").at(-1);
  if (due) return { order_id: due.id };
  const added = await settled(replyOf(addStoreBooking(period), "Incomplete order details!"));
  if (added.kind === "done") return { order_id: added.reply.order_id };
  return { message: added.mayBeDone ? UNANSWERED : added.message };
}
