import { CustomerSpecificIds } from "@/data/access";
import type {
  BillingCycle,
  BillingStructure,
  OrderFeedback,
  OrderNote,
  RentStatus,
  SiteLocation,
} from "@/data/records";
import { onCustomerLeaving } from "../customers";
import { MINUTE } from "../world/calendar";
import { now } from "../world/clock";

/** What the meter of a thing without a device showed. */
export interface Reading {
  id: number;
  thing_id: number;
  time: number;
  hours: number;
  is_start: boolean;
}

export interface StoredOrder {
  order_id: number;
  vendor_id: number;
  customer_id: number;
  custom_order_id: string;
  /** What people did with it; the clock makes the status of that. */
  step: "approval_pending" | "customer_approved" | "booked" | "started" | "completed" | "cancelled";
  order_type: "open" | "closed";
  start_date: number;
  /** 0 while an open order goes on. */
  end_date: number;
  /** The end that was agreed, once closing has moved it. */
  booked_end?: number;
  things: number[];
  /** The product that was asked for, also before a thing of it is assigned. */
  group_id?: number;
  items: { id: number; quantity: number }[];
  billing_cycle: BillingCycle;
  billing_structure: BillingStructure;
  /** A rider's booking keeps its place until then, and is no order of the hub before it is paid. */
  pay_by?: number;
  purpose?: "test_drive" | "internal_transfer";
  actual_start_time?: number;
  location?: SiteLocation;
  assigned_to: number;
  assigned_on: number;
  created_by?: number;
  update_by?: number;
  update_time?: number;
  notes: OrderNote[];
  feedbacks: OrderFeedback[];
  readings: Reading[];
}

export const orders: StoredOrder[] = [];

let lastOrderId = 100;
let lastReadingId = 0;
export const nextReadingId = () => ++lastReadingId;

export type NewOrder = Partial<StoredOrder> & Pick<StoredOrder, "vendor_id" | "customer_id" | "start_date">;

/** An order with all that wasn't said, and not yet among the others. */
export function draftOrder(given: NewOrder): StoredOrder {
  const order_id = ++lastOrderId;
  return {
    order_id,
    step: "booked",
    order_type: given.end_date ? "closed" : "open",
    end_date: 0,
    things: [],
    items: [],
    billing_cycle: "one_time",
    billing_structure: {},
    assigned_to: 0,
    assigned_on: now(),
    notes: [],
    feedbacks: [],
    readings: [],
    ...given,
    custom_order_id: given.custom_order_id || `ID/${given.vendor_id}/${order_id}`,
  };
}

export function addOrder(given: NewOrder): StoredOrder {
  const order = draftOrder(given);
  orders.push(order);
  return order;
}

export const changeOrder = (order: StoredOrder, changes: Partial<StoredOrder>, by?: number) =>
  Object.assign(order, changes, { update_by: by, update_time: now() });

export const removeOrder = (order: StoredOrder) => void orders.splice(orders.indexOf(order), 1);

export const orderOf = (id: number | string) => orders.find(({ order_id }) => order_id === Number(id));

export const ordersOfVendor = (id: number) =>
  orders.filter(({ vendor_id, pay_by }) => vendor_id === id && !pay_by);

export const isTestDriveVendor = (id: number) =>
  CustomerSpecificIds.testDriveVendors.some((one) => one === id);
/** Those whose new test drives wait for an approver. */
export const approvesOrders = (id: number) =>
  CustomerSpecificIds.testDriveV2Vendors.some((one) => one === id);

export function statusOf({ step, vendor_id, start_date, end_date }: StoredOrder): RentStatus {
  if (step === "started") return "ongoing";
  if (step !== "booked") return step;
  if (start_date > now()) return "upcoming";
  if (isTestDriveVendor(vendor_id)) return "delayed";
  return end_date && end_date < now() ? "completed" : "ongoing";
}

export const hasEnded = (order: StoredOrder) => ["completed", "cancelled"].includes(statusOf(order));

/** Whether it keeps its things and items from others. */
export const holdsItsPlace = (order: StoredOrder) => !hasEnded(order) && (order.pay_by ?? Infinity) > now();

const TEST_DRIVE = 30 * MINUTE;

/** Nobody says when a test drive ends: it takes its car for a short while. */
export const heldUntil = ({ vendor_id, start_date, end_date }: StoredOrder) =>
  end_date || (isTestDriveVendor(vendor_id) ? start_date + TEST_DRIVE : Infinity);

export const ordersWithin = (from: number, upto: number) =>
  orders.filter((order) => holdsItsPlace(order) && order.start_date < upto && heldUntil(order) > from);

onCustomerLeaving(({ id }, heir) => {
  for (const order of orders.filter(({ customer_id, vendor_id }) => [customer_id, vendor_id].includes(id))) {
    if (heir && order.vendor_id !== id) order.customer_id = heir.id;
    else removeOrder(order);
  }
});
