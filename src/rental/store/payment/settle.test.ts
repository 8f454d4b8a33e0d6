import { beforeEach, expect, test, vi } from "vitest";
import { getStoreBookings, initiatePayment, verifyPayment } from "@/data/endpoints/rental";
import { setStorageItem } from "@/data/storage";
import { payOrder, verifyEarlierPayment, wasPaidLate } from "./settle";

vi.mock("@/data/endpoints/rental", () => ({
  getStoreBookings: vi.fn(),
  initiatePayment: vi.fn(),
  verifyPayment: vi.fn(),
}));

const answers = (reply: object) => vi.mocked(verifyPayment).mockResolvedValue(reply as never);
const paid = { status: "success", payment_status: "success" };
/** Each test has an order and a rider of its own. */
let order_id = 0;
const payOnce = () => payOrder(order_id, async () => ({ reply: { signature: "s" } }), vi.fn());

beforeEach(() => {
  vi.resetAllMocks();
  setStorageItem("User-Id", `rider of ${++order_id}`);
  vi.mocked(initiatePayment).mockResolvedValue({ status: "success", data: { orderId: "g1" } });
});

test.each([
  [paid, "paid"],
  [{ status: "success", payment_status: "failure" }, "failed"],
  [{ status: "success", payment_status: "failed" }, "failed"],
  [{ status: "failure", message: "This is not the gateway's reply." }, "failed"],
  [{ status: "failure", payment_status: "success" }, "unconfirmed"],
  [{ status: "success", payment_status: "processing" }, "unconfirmed"],
  [{ status: "success" }, "unconfirmed"],
  [{ message: "Bad gateway" }, "unconfirmed"],
  [{ status: 504 }, "unconfirmed"],
  [{ status: 403 }, "unconfirmed"],
])("the answer %j is %s, and only what is undecided is asked again", async (reply, verdict) => {
  answers(reply);
  expect(await payOnce()).toBe(verdict);
  expect(Boolean(await verifyEarlierPayment(vi.fn()))).toBe(verdict === "unconfirmed");
});

test("a reply without an answer is kept for its rider until the platform decides", async () => {
  vi.mocked(verifyPayment).mockRejectedValue("Unable to load data!");
  expect(await payOnce()).toBe("unconfirmed");
  answers(paid);

  setStorageItem("User-Id", "somebody else");
  expect(await verifyEarlierPayment(vi.fn())).toBeUndefined();

  setStorageItem("User-Id", `rider of ${order_id}`);
  expect(await verifyEarlierPayment(vi.fn())).toEqual({ entity_id: order_id, verdict: "paid" });
  expect(verifyPayment).toHaveBeenLastCalledWith({ order_id: "g1", payment_data: { signature: "s" } });
  expect(await verifyEarlierPayment(vi.fn())).toBeUndefined();
});

test("an order that is known to be paid is not charged again from a list that still offers it", async () => {
  answers(paid);
  expect([await payOnce(), await payOnce()]).toEqual(["paid", "paid"]);
  expect(initiatePayment).toHaveBeenCalledOnce();
});

test.each([
  ["was paid on another phone", "upcoming", "paidEarlier"],
  ["is still due", "payment_due", "failed"],
  ["ran out of time", "payment_failure", { reason: "Nothing is due." }],
  ["is gone", undefined, { reason: "Nothing is due." }],
])("when the platform starts no payment, the bookings tell that this one %s", async (_, status, result) => {
  vi.mocked(initiatePayment).mockResolvedValue({ status: "failure", message: "Nothing is due." });
  const orders = [{ id: 900, status: "completed" }, ...(status ? [{ id: order_id, status }] : [])];
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders });
  expect(await payOnce()).toEqual(result);
});

test("a booking whose payment came through after its checkout was left is known by its own number", async () => {
  expect(await payOrder(order_id, async () => "cancelled", vi.fn())).toBe("failed");
  const bookings = [
    { id: order_id, status: "upcoming" },
    { id: order_id, status: "payment_due" },
    { id: order_id + 1, status: "upcoming" },
  ] as const;
  expect(bookings.map((booking) => wasPaidLate(booking as never))).toEqual([true, false, false]);
});

test("a verification that hangs counts as one without an answer", async () => {
  vi.useFakeTimers();
  vi.mocked(verifyPayment).mockReturnValue(new Promise(() => {}));
  const verdict = payOnce();
  await vi.runAllTimersAsync();
  vi.useRealTimers();
  expect(await verdict).toBe("unconfirmed");
});
