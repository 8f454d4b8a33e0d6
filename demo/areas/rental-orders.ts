/*
 * Serves rental orders to vendors and their customers, along with notes, feedback, a trend, free
 * assets and run-hour readings. customerFor settles whom the user may act for. orderFor builds on
 * it to find an order only under its own vendor, and orderWithThing also demands that the order
 * holds the thing in the address. The rental modules then do the work, and replyTo makes the
 * answer to a change from what they return.
 */
import { range } from "es-toolkit";
import * as paths from "@/data/paths/rental";
import type { OrderFeedback, RentalOrderWrite, RunhourRecord } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { customerOf } from "../customers";
import { runhourReadingsOf } from "../rental/bills";
import { freeGroups, freeThings } from "../rental/fleet";
import { groupOfThing, groupRecordOf } from "../rental/groups";
import { deleteOrder, mayEdit, placeOrder, updateOrder } from "../rental/order-changes";
import { orderListOf } from "../rental/order-list";
import { orderOf, ordersOfVendor, statusOf } from "../rental/orders";
import { lastReadingBefore, saveReading } from "../rental/readings";
import "../rental/seeds";
import { replyTo } from "../replies";
import { refused, serve, type Call } from "../serve";
import { HOUR } from "../world/calendar";
import { now } from "../world/clock";

/** An order of the vendor that the address names, for somebody of that vendor. */
function orderFor(user: Account, vendor_id: string, order_id: unknown) {
  // The order is looked up by its number alone, so the comparison of vendors is what keeps a user
  // from reaching another vendor's order. An unknown order, a vendor out of the user's reach and a
  // mismatch of the two all give undefined.
  const order = orderOf(Number(order_id));
  return order && order.vendor_id === customerFor(user, vendor_id)?.id ? order : undefined;
}

serve(paths.vendorRentalOrders, ({ user, params, query }) => {
  const vendor = customerFor(user, params.vendor_id);
  return vendor
    ? { status: "success", data: orderListOf(ordersOfVendor(vendor.id), vendor.id, query) }
    : refused;
});

serve(paths.clientRentalOrders, ({ user, params, query }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  // Orders are fetched by vendor, so a customer's own have to be picked out of all that the vendor
  // has.
  const own = ordersOfVendor(customer.vendor_id).filter(({ customer_id }) => customer_id === customer.id);
  return { status: "success", data: orderListOf(own, customer.vendor_id, query) };
});

serve(paths.addRentalOrder, ({ user, params, body }) => {
  const vendor = customerFor(user, params.vendor_id);
  const customer = customerOf(params.client_id);
  // An address may hold the text "undefined" in place of a customer. Otherwise the customer must
  // be the vendor itself or one of the vendor's. If neither is found, the two are equal as
  // undefined, and the missing vendor leads to the refusal below.
  const isOwn = params.client_id === "undefined" || customer === vendor || customer?.vendor_id === vendor?.id;
  if (!vendor?.is_vendor || !isOwn) return refused;
  return replyTo(placeOrder(user, vendor, customer, body), "Order added successfully");
});

serve(paths.updateRentalOrder, ({ user, params, body }) => {
  const order = orderFor(user, params.vendor_id, params.order_id);
  // One test covers two cases: without an order the left side is undefined, which equals no
  // number, and an order of another customer differs as well. After it TypeScript knows that order
  // exists.
  if (order?.customer_id !== Number(params.client_id)) return refused;
  const objection = updateOrder(user, order, body as RentalOrderWrite);
  return replyTo(objection);
});

serve(paths.deleteRentalOrder, ({ user, params }) => {
  const order = orderFor(user, params.vendor_id, params.order_id);
  return order ? replyTo(deleteOrder(user, order), "Order deleted successfully !") : refused;
});

serve(paths.rentalOrderNotes, ({ user, params }) => {
  const order = orderFor(user, params.vendor_id, params.order_id);
  return order ? { status: "success", notes: order.notes } : refused;
});

serve(paths.rentalOrderTrend, ({ user, params, query }) => {
  const vendor = customerFor(user, params.vendor_id);
  if (!vendor) return refused;
  const starts = ordersOfVendor(vendor.id)
    .filter(({ things, step }) => step !== "cancelled" && things.includes(Number(query.get("thing_id"))))
    .map(({ start_date }) => start_date);
  // There is one slot for each hour, the end time itself left out. A slot includes its start but
  // not its end, so with slots on the hour an order that starts at 10:00 counts for 10:00 and not
  // for 9:00 too.
  const trend = range(Number(query.get("start_time")), Number(query.get("end_time")), HOUR).map((time) => ({
    time,
    count: starts.filter((start) => start >= time && start < time + HOUR).length,
  }));
  return { status: "success", trend };
});

serve(paths.orderFeedbacks, ({ user, params }) => {
  const order = orderFor(user, params.client_id, params.order_id);
  return order ? { status: "success", feedbacks: order.feedbacks } : refused;
});

serve(paths.addOrderFeedback, ({ user, params, body }) => {
  const order = orderFor(user, params.client_id, params.order_id);
  if (!order) return refused;
  if (!["ongoing", "completed"].includes(statusOf(order))) return replyTo("This drive has not begun.", "");
  const feedback = body.feedback as OrderFeedback["feedback"];
  // New feedback goes to the front, so the list is sent with the latest first.
  order.feedbacks.unshift({ feedback, added_by: user.id, added_at: now() });
  return { status: "success" };
});

serve(paths.availableRentalAssets, ({ user, params, query }) => {
  const vendor_id = Number(params.vendor_id);
  // A missing from_time becomes 0, and a missing or zero upto_time means a period without an end.
  const [from, upto] = [Number(query.get("from_time")), Number(query.get("upto_time")) || Infinity];
  // Riders ask their store which products it has left.
  if (query.get("type") === "group") {
    // Groups are also open to users whose client is a customer of this vendor. The list of single
    // things below is not.
    if (!customerFor(user, vendor_id) && customerOf(user.client_id)?.vendor_id !== vendor_id) return refused;
    return { status: "success", groups: freeGroups(vendor_id, from, upto).map(groupRecordOf) };
  }
  if (!customerFor(user, vendor_id)) return refused;
  // An order named in the query reaches freeThings only if it is this vendor's. The group is found
  // for each thing first, because the filter on group_id needs it.
  const things = freeThings(vendor_id, from, upto, orderFor(user, params.vendor_id, query.get("order_id")))
    .map(({ id, name, category }) => {
      const group = groupOfThing(id);
      return { id, name, category_id: category, group_id: group?.id, group_name: group?.name };
    })
    .filter(({ group_id }) => !query.has("group_id") || group_id === Number(query.get("group_id")));
  return { status: "success", things };
});

type ReadingsCall = Pick<Call<"/{client_id}/{thing_id}">, "user" | "params" | "body">;

/**
 * The order's id is passed separately because reading takes it from the query and writing from the
 * body. Without the check on things, a user could pair an order with a thing that it doesn't hold.
 */
function orderWithThing({ user, params }: ReadingsCall, order_id: unknown) {
  const order = orderFor(user, params.client_id, order_id);
  return order?.things.includes(Number(params.thing_id)) ? order : undefined;
}

serve(paths.orderRunhourReadings, (call) => {
  const order = orderWithThing(call, call.query.get("order_id"));
  if (!order) return refused;
  const thing_id = Number(call.params.thing_id);
  const start_default_runhour = lastReadingBefore(order, thing_id);
  return { status: "success", start_default_runhour, ...runhourReadingsOf(order, thing_id) };
});

/**
 * Serves both adding and editing, and does not tell them apart: saveReading gets the same
 * arguments either way. Finding the order is not enough to write, as mayEdit has to agree too.
 */
function writeReading(call: ReadingsCall) {
  const order = orderWithThing(call, call.body.order_id);
  if (!order || !mayEdit(call.user, order)) return refused;
  const record = call.body as unknown as RunhourRecord;
  return replyTo(saveReading(order, Number(call.params.thing_id), record), "Runhour saved");
}

serve(paths.addRunhourReading, writeReading);
serve(paths.editRunhourReading, writeReading);
