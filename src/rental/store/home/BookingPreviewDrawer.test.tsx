import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, onTestFinished, test, vi } from "vitest";
import {
  addStoreBooking,
  calculateRentalBill,
  getStoreBookings,
  initiatePayment,
  verifyPayment,
} from "@/data/endpoints/rental";
import { getUserProfile } from "@/data/endpoints/session";
import { pictureEndingOf, uploadSide } from "@/data/identity-documents";
import type { StoreBooking } from "@/data/records";
import { onLostAnswer } from "@/data/requests/lost-answers";
import { setStorageItem } from "@/data/storage";
import { showToastsWith } from "@/data/toast";
import { watchBack } from "@/kit/controls/covers";
import { press, textsOf } from "@/kit/fake-user";
import { pay } from "@/phone";
import { BookingPreviewDrawer } from "./BookingPreviewDrawer";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/session");
vi.mock("@/data/identity-documents", { spy: true });
vi.mock("@/phone", async (original) => ({ ...(await original<object>()), pay: vi.fn() }));

watchBack();

const period = { id: 22, start_time: 36_000, end_time: 43_200 };
const done = { status: "success" };
const verdict = (payment_status: string) =>
  vi.mocked(verifyPayment).mockResolvedValueOnce({ ...done, payment_status });
const payWithin15 =
  'Payment unsuccessful! We have encountered an issue processing your payment. To book your ride, kindly pay within 15 minutes! Please try one more time, or you may do it later from the "Rides" Page.';
let order_id = 400;

test.each<[string, () => void, string, { bookings: number; charges: number }]>([
  [
    "whose bike somebody else has taken meanwhile is not charged, and says so",
    () => vi.mocked(addStoreBooking).mockResolvedValueOnce({ status: "failure", message: "Just taken." }),
    "Payment unsuccessful! Just taken.",
    { bookings: 2, charges: 1 },
  ],
  [
    "whose payment can't begin has to be paid within 15 minutes",
    () => vi.mocked(initiatePayment).mockResolvedValueOnce({ status: "failure", message: "Not now." }),
    payWithin15,
    { bookings: 1, charges: 2 },
  ],
  [
    "whose time to pay is over is booked anew",
    () => {
      const orders = [{ id: order_id, status: "payment_failure" }];
      vi.mocked(getStoreBookings).mockResolvedValue({ ...done, orders });
      vi.mocked(initiatePayment).mockResolvedValueOnce({ status: "failure", message: "Too late." });
    },
    "Payment unsuccessful! Too late. Try once more to book this ride anew.",
    { bookings: 2, charges: 2 },
  ],
  [
    "whose checkout was cancelled has to be paid within 15 minutes",
    () => vi.mocked(pay).mockResolvedValueOnce("cancelled"),
    payWithin15,
    { bookings: 1, charges: 2 },
  ],
  [
    "whose payment has failed has to be paid within 15 minutes",
    () => verdict("failure"),
    payWithin15,
    { bookings: 1, charges: 2 },
  ],
  [
    "whose payment is still processed is not called failed, and not charged again",
    () => verdict("processing"),
    "We could not confirm your payment yet. Keep the app open and try again: we check that payment first, before anything new is charged.",
    { bookings: 1, charges: 1 },
  ],
])("a new ride %s; the next try pays for it once", async (_name, goWrong, told, { bookings, charges }) => {
  setStorageItem("User-Id", `rider of ${++order_id}`);
  vi.mocked(calculateRentalBill).mockResolvedValue({ ...done, grand_total_bill: 212.4 } as never);
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success" });
  const orders = [{ id: order_id, status: "payment_due" }];
  vi.mocked(getStoreBookings).mockResolvedValue({ ...done, orders });
  vi.mocked(addStoreBooking)
    .mockReset()
    .mockResolvedValue({ ...done, order_id });
  const data = { orderId: "g1", merchantKey: "k", paymentGatway: "razorpay" };
  vi.mocked(initiatePayment)
    .mockReset()
    .mockResolvedValue({ ...done, data });
  vi.mocked(pay).mockReset().mockResolvedValue({ reply: "signed" });
  vi.mocked(verifyPayment)
    .mockReset()
    .mockResolvedValue({ ...done, payment_status: "success" });
  goWrong();
  const onPaid = vi.fn();
  await act(async () =>
    render(
      <BookingPreviewDrawer
        group={{ id: 22, name: "Zip Long" }}
        period={period}
        client_id={3}
        onClose={vi.fn()}
        onPaid={onPaid}
      />,
      { wrapper: MemoryRouter },
    ),
  );
  await press("Proceed to pay");
  expect(textsOf("[role=alert]")).toEqual([told]);
  expect(onPaid).not.toHaveBeenCalled();
  await press("Retry Payment");
  screen.getByText("Your order has been placed!");
  screen.getByText("Upload documents for hassle-free pickup from Hub!");
  expect(textsOf("[role=alert]")).toEqual([]);
  await press("Go to My Rides");
  expect(onPaid).toHaveBeenCalledOnce();
  expect(vi.mocked(addStoreBooking).mock.calls).toEqual(Array(bookings).fill([period]));
  const charge = { purpose: "RENTAL_ORDER", entity_id: order_id };
  expect(vi.mocked(initiatePayment).mock.calls).toEqual(Array(charges).fill([charge]));
  expect(vi.mocked(pay).mock.lastCall?.[0]).toEqual(data);
  expect(vi.mocked(verifyPayment).mock.lastCall).toEqual([{ order_id: "g1", payment_data: "signed" }]);
});

test.each([
  ["is refused", { status: "failure", message: "No tariff yet" }, "No tariff yet"],
  ["lacks its total", { status: "success", hourly_rate: 90 }, "Unable to load data!"],
])("a ride whose price %s is not paid for", async (_, quote, told) => {
  vi.mocked(calculateRentalBill).mockResolvedValue(quote as never);
  const group = { id: 22, name: "Zip Long" };
  const drawer = { group, period, client_id: 3, onClose: vi.fn(), onPaid: vi.fn() };
  await act(async () => render(<BookingPreviewDrawer {...drawer} />, { wrapper: MemoryRouter }));
  expect(textsOf(".store-preview [role=alert] p")).toEqual([told]);
  expect(screen.getByText("Proceed to pay").closest("button")!.disabled).toBe(true);
});

const goBack = () =>
  act(async () => void window.dispatchEvent(new MessageEvent("message", { data: { type: "back" } })));

/** A new ride that can be paid for. */
function drawRide(orders: StoreBooking[] = []) {
  setStorageItem("User-Id", `rider of ${++order_id}`);
  vi.mocked(calculateRentalBill).mockResolvedValue({ ...done, grand_total_bill: 212.4 } as never);
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success" });
  vi.mocked(getStoreBookings).mockResolvedValue({ ...done, orders });
  vi.mocked(addStoreBooking).mockResolvedValue({ ...done, order_id });
  const data = { orderId: "g1", merchantKey: "k", paymentGatway: "razorpay" };
  vi.mocked(initiatePayment).mockResolvedValue({ ...done, data });
  const group = { id: 22, name: "Zip Long" };
  const drawer = { group, period, client_id: 3, onClose: vi.fn(), onPaid: vi.fn() };
  return act(async () => render(<BookingPreviewDrawer {...drawer} />, { wrapper: MemoryRouter }));
}

test("who has paid for a ride, and books the same one again, gets a second bike", async () => {
  vi.mocked(pay).mockResolvedValue({ reply: "signed" });
  vi.mocked(verifyPayment).mockResolvedValue({ ...done, payment_status: "success" });
  const { unmount } = await drawRide();
  await press("Proceed to pay");
  screen.getByText("Your order has been placed!");
  unmount();
  vi.mocked(addStoreBooking).mockClear();
  const { id, ...hours } = period;
  await drawRide([{ id: order_id, status: "upcoming", ...hours, items: { id, name: "Zip Long" } }]);
  await press("Proceed to pay");
  screen.getByText("Your order has been placed!");
  expect(vi.mocked(addStoreBooking).mock.calls).toEqual([[period]]);
});

test("after the payment, Back leaves only once no document is on its way", async () => {
  vi.mocked(pay).mockResolvedValue({ reply: "signed" });
  vi.mocked(verifyPayment).mockResolvedValue({ ...done, payment_status: "success" });
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  let fail = () => {};
  vi.mocked(uploadSide).mockReturnValue(
    new Promise((resolve) => (fail = () => resolve({ kind: "failed", message: "Upload Failed!" }))),
  );
  await drawRide();
  await press("Proceed to pay");
  const files = [new File(["x"], "front.png", { type: "image/png" })];
  const [front] = document.querySelectorAll("input[type=file]");
  await act(async () => void fireEvent.change(front!, { target: { files } }));
  await vi.waitFor(() => expect(uploadSide).toHaveBeenCalled());
  const isThere = () => document.querySelector(".payment-screen") !== null;
  await goBack();
  expect(isThere()).toBe(true);
  await act(async () => fail());
  await goBack();
  expect(isThere()).toBe(false);
});

test("Back ends an open checkout, and the ride can still be paid within 15 minutes", async () => {
  await drawRide();
  vi.mocked(pay).mockImplementationOnce(
    (_, { stop }) => new Promise((resolve) => stop!.addEventListener("abort", () => resolve("cancelled"))),
  );
  await press("Proceed to pay");
  expect(textsOf("#payment_loading_screen output")).toEqual([
    "Please wait while we take you to the payments page! Kindly do not close the app or go back.",
  ]);
  await goBack();
  expect(textsOf("[role=alert]")).toEqual([payWithin15]);
});

test.each([
  ["has come through", "success", ["success", "Payment Successful."]],
  [
    "is still processed",
    "processing",
    ["warning", expect.stringMatching(/^We could not confirm your payment/)],
  ],
])("Back keeps a payment in doubt open, and who leaves hears that it %s", async (_, payment_status, told) => {
  const toast = vi.fn();
  showToastsWith(toast);
  vi.mocked(pay).mockResolvedValue({ reply: "signed" });
  let answer = () => {};
  vi.mocked(verifyPayment).mockReturnValueOnce(
    new Promise((resolve) => (answer = () => resolve({ ...done, payment_status }))),
  );
  const { unmount } = await drawRide();
  await press("Proceed to pay");
  await goBack();
  expect(textsOf("#payment_loading_screen output")).toEqual([
    "Processing your payment. Please wait! Kindly do not close the app or go back.",
  ]);
  unmount();
  // The list of rides, which still waits for the payment.
  const askAnew = vi.fn();
  onTestFinished(onLostAnswer(askAnew));
  await act(async () => answer());
  await vi.waitFor(() => expect(toast.mock.lastCall).toEqual(told));
  expect(askAnew).toHaveBeenCalledTimes(payment_status === "success" ? 1 : 0);
});
