/*
 * Builds the answer to a request for a vendor's orders: a page of filtered and sorted order
 * records, beside figures over the whole set it was given. The filters narrow the page and its
 * total count but leave the summary and the trend alone. Status and bill aren't stored; statusOf
 * and billOf work them out on each call, so the same order can read differently as the clock moves
 * on.
 */
import { countBy, range, sumBy } from "es-toolkit";
import type { RentalOrder, RentalOrders } from "@/data/records";
import { customerOf } from "../customers";
import { pageOf } from "../replies";
import { DAY, dayOf, startOfDay } from "../world/calendar";
import { now } from "../world/clock";
import { round } from "../world/noise";
import { billOf, oneTimePriceOf, zoneOf } from "./bills";
import { rentalThingOf } from "./fleet";
import { groupOf, groupOfThing } from "./groups";
import { statusOf, type StoredOrder } from "./orders";
import { userListOf } from "./riders";
import { stockItemOf } from "./stock";

/**
 * While no thing is assigned yet, the category and the single asset entry come from the product
 * that was asked for, so such an order still shows what it is about.
 */
function orderRecordOf(order: StoredOrder, withUsers = false): RentalOrder {
  // What is destructured here stays out of the answer; a new field of StoredOrder goes out through
  // told unless it is added to this list.
  const { step: _step, items, notes: _notes, feedbacks: _feedbacks, readings: _readings, ...told } = order;
  const things = order.things.map((id) => rentalThingOf(id)!);
  const product = groupOf(order.group_id);
  const order_data = billOf(order);
  const assets = things.map(({ id, name }) => {
    const group = groupOfThing(id);
    return { thing_id: id, thing_name: name, group_id: group?.id, group_name: group?.name };
  });
  return {
    ...told,
    customer_name: customerOf(order.customer_id)?.name,
    category_id: (things[0] ?? rentalThingOf(product?.things[0] ?? 0))?.category,
    type: order.purpose,
    billing_type: "uniform",
    rent_status: statusOf(order),
    asset_count: things.length,
    bill: order_data.summary.total_bill,
    things: things.map(({ id, name }) => ({
      id,
      thing_name: name,
      start_time: order.start_date,
      end_time: order.end_date,
    })),
    assets: assets.length === 0 && product ? [{ group_id: product.id, group_name: product.name }] : assets,
    inventory_items: items.map(({ id, quantity }) => {
      // An item without a stock record is still listed with its id and quantity, only without name
      // and unit.
      const { name, unit } = stockItemOf(id) ?? {};
      return { id, quantity, name, unit };
    }),
    order_data,
    user_list: withUsers ? userListOf(order.customer_id) : undefined,
  };
}

/**
 * The keys are the names of query parameters. Values arrive as text, so ids pass through Number,
 * and text that isn't a number becomes NaN, which equals no id.
 */
const filters: Record<string, (order: StoredOrder, wanted: string) => boolean> = {
  order_id: ({ order_id }, wanted) => order_id === Number(wanted),
  client_id: ({ customer_id }, wanted) => customer_id === Number(wanted),
  assigned_to: ({ assigned_to }, wanted) => assigned_to === Number(wanted),
  // upcoming_delayed is no status of its own but asks for two at once.
  rental_status: (order, wanted) =>
    wanted === "upcoming_delayed"
      ? ["upcoming", "delayed"].includes(statusOf(order))
      : statusOf(order) === wanted,
  search_query: ({ custom_order_id }, text) =>
    custom_order_id.toLowerCase().includes(text.trim().toLowerCase()),
  // Both bounds are inclusive and look at the start alone; an order that began earlier and still
  // runs is left out.
  from_time: ({ start_date }, time) => start_date >= Number(time),
  upto_time: ({ start_date }, time) => start_date <= Number(time),
};

const TREND_MONTHS = 6;

/** The first instants of the last months, and of the next. */
function monthStarts(zone: string): number[] {
  // The zone's calendar day is put at midnight UTC, so that the UTC getters below read the local
  // year and month.
  const today = new Date(dayOf(zone, now()) * DAY * 1000);
  // Gives seven instants, offsets -5 to 1. Date.UTC carries months across the year: in March,
  // offset -5 is month -3, which is October of the year before.
  return range(1 - TREND_MONTHS, 2).map((offset) =>
    startOfDay(zone, Date.UTC(today.getUTCFullYear(), today.getUTCMonth() + offset, 1) / 1000 / DAY),
  );
}

/** A one-time price is billed when the order begins, a cycle's when the cycle does. */
function billedSoFar(order: StoredOrder) {
  const cycles = billOf(order).billing_cycle_wise_breakup;
  return [
    { time: order.start_date, amount: oneTimePriceOf(order) },
    ...cycles.map(({ cycle_start, total_bill = 0 }) => ({ time: cycle_start, amount: total_bill })),
  ].filter(({ time }) => time <= now());
}

function figuresOf(all: StoredOrder[], zone: string): Pick<RentalOrders, "summary" | "bill_trend"> {
  // Cancelled orders count neither as orders nor as income, yet the tally by status below includes
  // them.
  const counted = all.filter(({ step }) => step !== "cancelled");
  const billed = counted.flatMap(billedSoFar);
  const starts = monthStarts(zone);
  // The last start only closes the current month. Months are half-open, so an order that starts at
  // the first instant of a month belongs to that month alone.
  const bill_trend = starts.slice(0, -1).map((month, index) => {
    const isWithin = (time: number) => time >= month && time < starts[index + 1]!;
    return {
      month,
      bill: round(sumBy(billed, ({ time, amount }) => (isWithin(time) ? amount : 0))),
      order_count: counted.filter(({ start_date }) => isWithin(start_date)).length,
    };
  });
  const [lastMonth, thisMonth] = bill_trend.slice(-2);
  // countBy leaves out a status that no order has; these zeros keep its key in the summary.
  const none = { approval_pending: 0, customer_approved: 0, upcoming: 0, delayed: 0 };
  return {
    bill_trend,
    summary: {
      ...Object.assign({ ...none, ongoing: 0, completed: 0, cancelled: 0 }, countBy(all, statusOf)),
      total_orders: counted.length,
      this_month_order: thisMonth!.order_count,
      last_month_order: lastMonth!.order_count,
      total_bill_till_now: round(sumBy(billed, ({ amount }) => amount)),
      this_month_income: thisMonth!.bill,
      last_month_income: lastMonth!.bill,
    },
  };
}

/** One page of those that pass the filters; the figures are those of all. */
export function orderListOf(all: StoredOrder[], vendor_id: number, query: URLSearchParams): RentalOrders {
  // An empty parameter switches its filter off, but "0" is non-empty text, so assigned_to=0 finds
  // the orders nobody is assigned to.
  const asked = Object.entries(filters).filter(([key]) => query.get(key));
  const key = query.get("ORDER_KEY") === "start_date" ? "start_date" : "assigned_on";
  const direction = query.get("ORDER_BY") === "ASC" ? 1 : -1;
  // Ties fall back to the order id in the same direction, which keeps pages stable: of 101 and 102
  // assigned at the same second, 102 comes first by default.
  const kept = all
    .filter((order) => asked.every(([name, passes]) => passes(order, query.get(name)!)))
    .toSorted((a, b) => direction * (a[key] - b[key] || a.order_id - b.order_id));
  return {
    orders: pageOf(kept, query, 25).map((order) => orderRecordOf(order, query.has("user_details"))),
    total_order_count: kept.length,
    ...figuresOf(all, zoneOf(vendor_id)),
  };
}
