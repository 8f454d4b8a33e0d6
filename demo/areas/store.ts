/*
 * Lets a rider look at a vendor's groups, ask for a price, book, pay and follow the bookings. A
 * booking becomes an order in the shared `orders` with a deadline in `pay_by`; a payment is then
 * started for it, and the gateway's reply is compared with the expected one. Prices are worked out
 * from the group and the times, not taken from the request. The last handler lets a vendor record
 * its decision on a customer's documents.
 */
import { isEqual } from "es-toolkit";
import { updateUserDocuments } from "@/data/paths/customers";
import * as paths from "@/data/paths/rental";
import type { StoreBooking } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { customerOf } from "../customers";
import { freeGroups } from "../rental/fleet";
import { groupOf, groupRecordOf, groups, quoteOf } from "../rental/groups";
import { addOrder, orderOf, orders, statusOf, type StoredOrder } from "../rental/orders";
import { saveReview } from "../rental/riders";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { isDue, payments, signedReply, startPayment } from "../store/payments";
import { userOf } from "../users";
import { HOUR, MINUTE } from "../world/calendar";
import { now } from "../world/clock";

const TIME_TO_PAY = 15 * MINUTE;

const isCustomerOf = (user: Account, vendor_id: number) =>
  customerOf(user.client_id)?.vendor_id === vendor_id;
/**
 * Wider than `isCustomerOf`: whoever can reach the vendor may see its groups and prices, but only
 * its own customers may book.
 */
const mayLook = (user: Account, vendor_id: number) =>
  isCustomerOf(user, vendor_id) || Boolean(customerFor(user, vendor_id));

/**
 * A started hour counts in full, so 2 hours and 10 minutes are billed as 3. An end at or before
 * the start gives no positive number, and unreadable times give NaN; the bill's `hours > 0`
 * refuses both.
 */
const hoursOf = (from: unknown, upto: unknown) => Math.ceil((Number(upto) - Number(from)) / HOUR);

serve(paths.storeItemGroups, ({ user, params }) => {
  const id = Number(params.vendor_id);
  if (!mayLook(user, id)) return refused;
  return { status: "success", groups: groups.filter(({ vendor_id }) => vendor_id === id).map(groupRecordOf) };
});

serve(paths.rentalBill, ({ user, params, query }) => {
  const group = groupOf(params.group_id);
  // A group without an hourly rate can't be priced, so it is refused like an unknown one.
  if (!group?.hourly_rate || !mayLook(user, group.vendor_id)) return refused;
  const hours = hoursOf(query.get("start_time"), query.get("end_time"));
  return hours > 0
    ? { status: "success", ...quoteOf(group, hours) }
    : failure("A ride ends after it begins.");
});

serve(paths.addStoreBooking, ({ user, body }) => {
  const group = groupOf(body.id);
  if (!group?.hourly_rate || !isCustomerOf(user, group.vendor_id)) return refused;
  const [start_date, end_date] = [Number(body.start_time), Number(body.end_time)];
  // The condition is negated as a whole so that NaN is refused too: a comparison with NaN is
  // false. Writing it as `start_date <= now() || …` would let unreadable times through.
  if (!(start_date > now() && end_date > start_date))
    return failure("Please choose a time that is still to come.");
  // `includes` compares by identity, so `freeGroups` has to hand out the same objects as
  // `groupOf`.
  if (!freeGroups(group.vendor_id, start_date, end_date).includes(group)) {
    return failure(`No ${group.name} is free at that time any more.`);
  }
  // The sum kept with the order is rounded down to a whole number: a quote of 1180.6 is stored as
  // 1180.
  const order = addOrder({
    vendor_id: group.vendor_id,
    customer_id: user.client_id,
    start_date,
    end_date,
    group_id: group.id,
    billing_structure: {
      one_time: Math.floor(quoteOf(group, hoursOf(start_date, end_date)).grand_total_bill),
    },
    pay_by: now() + TIME_TO_PAY,
    created_by: user.id,
  });
  // The order's number exists only after `addOrder`, so this id is added afterwards.
  order.custom_order_id = `ZR-${order.order_id}`;
  return { status: "success", order_id: order.order_id };
});

function bookingStatusOf(order: StoredOrder) {
  // While `pay_by` is set, payment alone decides the status: still due, or failed once `isDue` no
  // longer holds. The order's own steps count only without it.
  if (order.pay_by) return isDue(order) ? "payment_due" : "payment_failure";
  return order.step === "cancelled" ? "vendor_cancelled" : statusOf(order);
}

/**
 * `booked_end` goes before `end_date` where the order has one. If the group can't be found, the
 * booking is still sent, without items.
 */
function bookingOf(order: StoredOrder): StoreBooking {
  const group = groupOf(order.group_id);
  return {
    id: order.order_id,
    status: bookingStatusOf(order),
    start_time: order.start_date,
    end_time: order.booked_end ?? order.end_date,
    items: group && groupRecordOf(group),
    thing_id: order.things[0],
  };
}

serve(paths.storeBookings, ({ user }) => ({
  status: "success",
  orders: orders.filter(({ customer_id }) => customer_id === user.client_id).map(bookingOf),
}));

serve(paths.initiatePayment, ({ user, body }) => {
  const order = orderOf(Number(body.entity_id));
  // An unknown order has no customer, so this one comparison refuses both a wrong id and somebody
  // else's booking.
  if (order?.customer_id !== user.client_id) return refused;
  if (!isDue(order)) return failure("Nothing is due for this booking.");
  // The quote follows from the stored times by the same rounding as at booking, so the caller
  // can't name the amount.
  const quote = quoteOf(groupOf(order.group_id)!, hoursOf(order.start_date, order.end_date));
  const { id, amount } = startPayment(order, quote.grand_total_bill);
  return { status: "success", data: { paymentGatway: "razorpay", orderId: id, merchantKey: "demo", amount } };
});

serve(paths.verifyPayment, ({ user, body }) => {
  const payment = payments.get(String(body.order_id));
  if (payment?.order.customer_id !== user.client_id) return refused;
  // The reply is an object, so it is compared by content: a missing, added or altered field makes
  // it fail.
  if (!isEqual(body.payment_data, signedReply(payment))) return failure("This is not the gateway's reply.");
  // A genuine reply can still tell of a payment that failed, so the stored `result` decides.
  return { status: "success", payment_status: payment.result === "paid" ? "success" : "failure" };
});

/** Only the vendor decides on documents, never their owner. */
serve(updateUserDocuments, ({ user, params, body }) => {
  const customer = customerFor(user, params.client_id);
  const owner = userOf(params.user_id)?.account;
  // The user must reach the customer, it must not be their own, and the owner must belong to it.
  // The last check ties the two ids of the path together; without it, a permitted customer could
  // be paired with a user of another.
  if (!customer || customer.id === user.client_id || owner?.client_id !== customer.id) return refused;
  saveReview(owner.id, body);
  return { status: "Success" };
});
