/*
 * Places, edits, starts, closes, cancels and deletes rental orders, or says why not. Each action
 * checks the user's role and the order's state first and writes at the very end, so a refused
 * request leaves the orders as they were. New and edited orders are built as a whole copy, held
 * against the other orders and the stock by objectionTo, and given their step by stepOf. Vendors
 * of test drives follow stricter rules about who may assign and drive.
 */
import { isEqual, isUndefined, omitBy, pick, uniq } from "es-toolkit";
import { RoleType } from "@/data/access";
import type { RentalOrderWrite, SiteLocation } from "@/data/records";
import type { Account } from "../accounts";
import { addCustomer, customerOf, customersSeenBy, type DemoCustomer } from "../customers";
import { takeCode } from "../sessions";
import { now } from "../world/clock";
import { freeThings, rentalThingOf } from "./fleet";
import { groupOf, groupOfThing } from "./groups";
import {
  approvesOrders,
  changeOrder,
  draftOrder,
  hasEnded,
  heldUntil,
  isTestDriveVendor,
  orders,
  removeOrder,
  statusOf,
  type StoredOrder,
} from "./orders";
import { stockInHand, stockItemOf } from "./stock";

/** Why the platform doesn't do what was asked; nothing when it was done. */
export type Objection = string | undefined;

const NOT_ALLOWED = "Your role does not allow this.";

const isManager = ({ role_type }: Account) =>
  role_type === RoleType.administrator || role_type === RoleType.manager;
const mayAdd = (user: Account) => isManager(user) || user.role_type === RoleType.salesRepresentative;
const mayApprove = (user: Account) => isManager(user) || user.role_type === RoleType.testDriveApprover;
/**
 * An approver gets in only where the vendor's orders need approval.
 */
export const mayEdit = (user: Account, { vendor_id }: StoredOrder) =>
  mayAdd(user) || (approvesOrders(vendor_id) && mayApprove(user));
/**
 * A sales representative drives only what is assigned to them; a manager may take over any drive.
 */
const mayDrive = (user: Account, { assigned_to }: StoredOrder) =>
  isManager(user) || (user.role_type === RoleType.salesRepresentative && assigned_to === user.id);

/** The fields that a body names; all others stay. */
function changesIn(body: RentalOrderWrite): Partial<StoredOrder> {
  const things = body.things && uniq(body.things.map(Number));
  // The product follows from the first thing, if that is in a group, and only otherwise from the
  // body, so the two agree.
  const changes: Partial<StoredOrder> = {
    ...pick(body, [
      "order_type",
      "start_date",
      "end_date",
      "billing_cycle",
      "billing_structure",
      "assigned_to",
    ]),
    custom_order_id: body.custom_order_id?.trim() || undefined,
    purpose: body.order_purpose,
    things,
    group_id: groupOfThing(things?.[0] ?? 0)?.id ?? body.thing_groups?.[0],
    items: body.inventory_items?.map(({ id, quantity }) => ({ id: Number(id), quantity: Number(quantity) })),
    location: body.location as SiteLocation | undefined,
  };
  // Undefined fields must go, or spreading the changes over an order would wipe what the body
  // didn't name. An empty list or a 0 stays and does replace the old value; a blank order number
  // does not.
  return omitBy(changes, isUndefined);
}

function objectionToStock({ items, vendor_id }: StoredOrder, before?: StoredOrder): Objection {
  for (const { id, quantity } of items) {
    const item = stockItemOf(id);
    if (item?.vendor_id !== vendor_id) return "This item is not in your inventory.";
    // Written this way round so that NaN is refused too, as are the dates and prices below.
    if (!(quantity > 0)) return `Please enter a quantity of ${item.name}.`;
    // What the order itself holds is free for it again: with 4 in stock and 6 in the order it may
    // go up to 10.
    const most = stockInHand(item) + (before?.items.find((own) => own.id === id)?.quantity ?? 0);
    if (quantity > most) return `Only ${most} ${item.unit} of ${item.name} are in stock.`;
  }
  return undefined;
}

/** Holds an order as it would be against the others. */
function objectionTo(order: StoredOrder, before?: StoredOrder): Objection {
  const { vendor_id, start_date, end_date, things, billing_structure: prices } = order;
  if (!(start_date > 0)) return "An order needs a start date.";
  if (order.order_type === "closed" && !(end_date > start_date)) return "An order must end after its start.";
  // Without a thing the order books a product, which must be one of this vendor's.
  if (things.length === 0 && groupOf(order.group_id)?.vendor_id !== vendor_id) {
    return "An order needs a thing or a product.";
  }
  const amounts = [prices.one_time, prices.fixed, ...Object.values(prices.variable ?? {})];
  if (amounts.some((amount = 0) => !(amount >= 0))) return "A price can't be negative.";
  // The order's former state goes along, so that an edit doesn't collide with its own booking.
  const free = things.length > 0 ? freeThings(vendor_id, start_date, heldUntil(order), before) : [];
  const taken = things.find((id) => !free.some((thing) => thing.id === id));
  if (taken) return `${rentalThingOf(taken)?.name ?? "This thing"} is not available at that time.`;
  return objectionToStock(order, before);
}

/** A test drive is new until it has a car. */
const stepOf = ({ vendor_id, step, things }: StoredOrder) => {
  // Other vendors' orders keep their step, and so does a drive that has started. For the rest the
  // car decides: adding one books the drive, and taking it away sends a booked one back to waiting
  // for a car, or for approval where the vendor approves orders.
  if (!isTestDriveVendor(vendor_id) || step === "started") return step;
  if (things.length > 0) return "booked";
  if (step !== "booked") return step;
  return approvesOrders(vendor_id) ? "customer_approved" : "approval_pending";
};

/**
 * True when a test drive gets another car or another driver, which only a manager may decide. The
 * order of the things counts as well.
 */
const assigns = (order: StoredOrder, before: Pick<StoredOrder, "things" | "assigned_to">) =>
  isTestDriveVendor(order.vendor_id) &&
  !(isEqual(order.things, before.things) && order.assigned_to === before.assigned_to);

/** Without a customer the body brings a new one. */
export function placeOrder(
  user: Account,
  vendor: DemoCustomer,
  customer: DemoCustomer | undefined,
  body: RentalOrderWrite,
): Objection {
  const order = draftOrder({
    vendor_id: vendor.id,
    customer_id: customer?.id ?? 0,
    start_date: 0,
    step: isTestDriveVendor(vendor.id) ? "approval_pending" : "booked",
    created_by: user.id,
    ...changesIn(body),
  });
  // Compared with an empty order, so a sales representative can ask for a test drive but can't
  // name its car or driver.
  if (!mayAdd(user) || (assigns(order, { things: [], assigned_to: 0 }) && !isManager(user)))
    return NOT_ALLOWED;
  const objection = objectionTo(order);
  if (objection) return objection;
  // The customer is added only after all other checks, so a refused order leaves no new customer
  // behind.
  if (!customer) {
    const { customer_name: name, mobile_no } = body;
    if (!name?.trim() || !mobile_no) return "A new customer needs a name and a mobile number.";
    if (customersSeenBy(vendor.id).some((known) => known.mobile_no === mobile_no)) {
      return "A customer has this mobile number already.";
    }
    order.customer_id = addCustomer({ name, mobile_no, vendor_id: vendor.id, has_no_contacts: true }).id;
  }
  orders.push({ ...order, step: stepOf(order) });
  return undefined;
}

function edit(user: Account, before: StoredOrder, body: RentalOrderWrite): Objection {
  // Works on a copy; `before` stays untouched until changeOrder and is what the permissions and
  // the approval are checked against.
  const order = { ...before, ...changesIn(body) };
  if (!mayEdit(user, before) || (assigns(order, before) && !isManager(user))) return NOT_ALLOWED;
  // An approval may bring other changes with it. If it names a car too, stepOf turns the approved
  // order into a booked one at once.
  if (body.rental_status === "customer_approved") {
    if (!mayApprove(user)) return NOT_ALLOWED;
    if (before.step !== "approval_pending") return "This order does not wait for approval.";
    order.step = "customer_approved";
  }
  const objection = objectionTo(order, before);
  if (objection) return objection;
  if (body.notes?.trim())
    order.notes = [{ note: body.notes, added_by: user.id, added_at: now() }, ...order.notes];
  changeOrder(before, { ...order, step: stepOf(order) }, user.id);
  return undefined;
}

function start(user: Account, order: StoredOrder, { otp }: RentalOrderWrite): Objection {
  if (!isTestDriveVendor(order.vendor_id) || order.step !== "booked")
    return "This order can't be started now.";
  if (!mayDrive(user, order)) return NOT_ALLOWED;
  // A drive that runs over its time still has the car, so the steps are looked at here and not the
  // booked times.
  if (
    orders.some(({ step, things }) => step === "started" && things.some((id) => order.things.includes(id)))
  ) {
    return "The car is still on another drive.";
  }
  const mobile = customerOf(order.customer_id)?.mobile_no ?? "";
  // Comes last, when nothing else stands in the way of the start. Only drives with this purpose
  // need the code.
  if (order.purpose === "test_drive" && !takeCode(mobile, "START_ORDER", otp)) {
    return "The OTP is not right. Please try again.";
  }
  // Who comes early moves the appointment.
  const start_date = Math.min(order.start_date, now());
  // Booked for 15:00 and started at 14:40, the order begins at 14:40. Started at 15:10 it still
  // begins at 15:00, and only actual_start_time tells the delay.
  changeOrder(order, { step: "started", actual_start_time: now(), start_date }, user.id);
  return undefined;
}

function close(user: Account, order: StoredOrder, { end_date = now() }: RentalOrderWrite): Objection {
  if (!(isTestDriveVendor(order.vendor_id) ? mayDrive : mayEdit)(user, order)) return NOT_ALLOWED;
  if (statusOf(order) !== "ongoing") return "Only an ongoing order can be closed.";
  // The planned end is kept in booked_end before the real one replaces it. An end before the start
  // is moved up to the start, so the order never has a negative length.
  changeOrder(
    order,
    { step: "completed", booked_end: order.end_date, end_date: Math.max(end_date, order.start_date) },
    user.id,
  );
  return undefined;
}

function cancel(user: Account, order: StoredOrder): Objection {
  if (!mayEdit(user, order)) return NOT_ALLOWED;
  if (statusOf(order) === "ongoing") return "An ongoing order can't be cancelled.";
  changeOrder(order, { step: "cancelled" }, user.id);
  return undefined;
}

/**
 * Keyed by the rental status that a body asks for. Approval goes to edit, which handles it along
 * with the other fields.
 */
const actions = { started: start, completed: close, cancelled: cancel, customer_approved: edit };

export function updateOrder(user: Account, order: StoredOrder, body: RentalOrderWrite): Objection {
  // Asked before any action, so none of them has to deal with an order that is over.
  if (hasEnded(order)) return `This order is ${statusOf(order)} already.`;
  return (body.rental_status ? actions[body.rental_status] : edit)(user, order, body);
}

export function deleteOrder(user: Account, order: StoredOrder): Objection {
  // Deleting doesn't pass through updateOrder, so an order that has ended gets here as well, and
  // only a completed one is kept.
  if (!mayEdit(user, order)) return NOT_ALLOWED;
  if (statusOf(order) === "completed") return "A completed order can't be deleted.";
  removeOrder(order);
  return undefined;
}
