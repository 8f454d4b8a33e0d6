/*
 * Calls the demo's rental endpoints as different accounts and checks what they answer: bills,
 * meter readings, availability and the steps of a test drive. The tests work on the seeded orders
 * held in memory, and what one call writes the next one reads. Within a test the order of calls
 * therefore matters, and several expected numbers come straight from the seeds.
 */
import { expect, test, vi } from "vitest";
import * as paths from "@/data/paths/rental";
import { vendorThingsList } from "@/data/paths/things";
import type { RentalOrder } from "@/data/records";
import type { Endpoint } from "@/data/requests/endpoint";
import { accounts } from "../accounts";
import { account, answerTo } from "../call-as";
import { customerOf } from "../customers";
import { sendCode } from "../sessions";
import { DAY } from "../world/calendar";
import { now } from "../world/clock";

/**
 * Binds the helpers to one account. order asks the list anew each time, so it shows the state
 * after earlier updates. list expects data in the answer, so a refusal has to be checked through
 * call.
 */
function as(login: string) {
  const user = account(login);
  const call = <Answer>(operation: Endpoint<string, Answer>, ids: object, body = {}, query = "") =>
    answerTo(user, operation, { application_id: 16, ...ids }, body, query);
  const list = (query = "") => call(paths.vendorRentalOrders, {}, {}, query).data!;
  /** What the platform objects, or "done". */
  const update = ({ order_id, customer_id }: RentalOrder, body: object) =>
    call(paths.updateRentalOrder, { order_id, client_id: customer_id }, body).message ?? "done";
  return { call, list, update, order: (id: number) => list(`order_id=${id}`).orders[0]! };
}

test("an order's bill is its one-time price and its cycles, which are those of its things", () => {
  // The page size is raised above the default of 25 so that the loop reaches more than the first
  // page would hold.
  const { orders, total_order_count } = as("partner").list("results_per_page=100");
  expect(total_order_count).toBeGreaterThan(25);
  for (const { bill, billing_structure, order_data } of orders) {
    const cycles = order_data!.billing_cycle_wise_breakup!;
    const sum = cycles.reduce((total, cycle) => total + cycle.total_bill!, billing_structure!.one_time ?? 0);
    // One decimal of precision leaves room for rounding: the two sides may differ by less than
    // 0.05.
    expect(bill).toBeCloseTo(sum, 1);
    for (const { fixed_bill, consumption_price, extra_bill, total_bill } of cycles) {
      expect(total_bill).toBeCloseTo(fixed_bill! + consumption_price! + extra_bill!, 1);
    }
  }
});

test("a reading raises the bill, and one that falls is refused", () => {
  const { call, order } = as("partner");
  // Order 101 is the first one seeded. Its hand-read thing last showed 1349 hours.
  const { bill, order_data } = order(101);
  const { thing_id } = order_data!.thing_wise_breakup!.find((thing) => !thing.is_iot_enabled)!;
  const add = (rnhr: number) =>
    call(paths.addRunhourReading, { thing_id }, { order_id: 101, time: now(), data: { rnhr } });
  expect(add(1348).message).toContain("below the previous");
  expect(add(1349 + 30).status).toBe("success");
  // The weekly price covers 20 hours and asks 240 for each one beyond. The 30 new hours leave 10
  // to pay for, so the bill rises by 2400.
  expect(order(101).bill! - bill!).toBeCloseTo(10 * 240);
});

test("a thing is booked once, stock is limited, and a thing's state follows its order", () => {
  const { call, list } = as("rental");
  // Starting a minute ago makes the order ongoing at once, and ending tomorrow keeps it clear of
  // the seeded booking of 30120004 that begins in six days.
  const order = { order_type: "closed", start_date: now() - 60, end_date: now() + DAY };
  const add = (things: number[], inventory_items: object[] = []) =>
    call(paths.addRentalOrder, { client_id: 3080 }, { ...order, things, inventory_items }).message;
  const state = () => call(vendorThingsList, {}).things!.find(({ id }) => id === 30120004)!.rental_status;
  expect(add([30120001])).toContain("not available");
  expect(add([30010019])).toContain("not available");
  // Refused for the items, the request must not book the thing either; the state checked next
  // proves that.
  expect(add([30120004], [{ id: 5, quantity: 6 }])).toContain("Only 5");
  expect(state()).toBe("available");
  expect(add([30120004])).toBe("Order added successfully");
  expect(state()).toBe("on_rent");
  // One is the seeded order of customer 3080, the other has just been added.
  expect(list("client_id=3080&rental_status=ongoing").total_order_count).toBe(2);
  expect(call(paths.vendorRentalOrders, { vendor_id: 1100 }).status).toBe(403);
});

test("a test drive goes from approval to its end, each step by its role", () => {
  const [approver, manager, representative] = [as("approver"), as("showroom"), as("salesrep")];
  const drive = manager.list("rental_status=approval_pending").orders[0]!;
  const status = () => manager.order(drive.order_id).rent_status;
  const assigned_to = accounts.find(({ email }) => email.startsWith("salesrep@"))!.id;

  expect(representative.update(drive, { rental_status: "customer_approved" })).toContain("role");
  expect(approver.update(drive, { rental_status: "customer_approved" })).toBe("done");
  expect(approver.update(drive, { things: [23250003] })).toContain("role");
  expect(manager.update(drive, { things: [23250001], assigned_to })).toBe("done");
  // Giving it a car books the drive, and as its start still lies ahead, statusOf calls it
  // upcoming.
  expect(status()).toBe("upcoming");

  // sendCode logs the code, so the spy both silences the console and lets codeFor take the last
  // six characters of the latest call.
  const printed = vi.spyOn(console, "log").mockImplementation(() => {});
  const codeFor = (purpose: string) => {
    sendCode(customerOf(drive.customer_id!)!.mobile_no!, purpose);
    return String(printed.mock.lastCall).slice(-6);
  };
  // A code counts only for the purpose it was sent for: one for logging in doesn't start a drive.
  expect(representative.update(drive, { rental_status: "started", otp: codeFor("LOGIN") })).toContain("OTP");
  expect(representative.update(drive, { rental_status: "started", otp: codeFor("START_ORDER") })).toBe(
    "done",
  );
  // Once started, a drive can be completed but no longer cancelled.
  expect(manager.update(drive, { rental_status: "cancelled" })).toContain("can't be cancelled");
  expect(as("drivedesk").update(drive, { rental_status: "completed" })).toContain("role");
  expect(representative.update(drive, { rental_status: "completed" })).toBe("done");
  expect(status()).toBe("completed");
});
