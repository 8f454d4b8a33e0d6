import { expect, test, vi } from "vitest";
import { addStoreBooking, getStoreBookings } from "@/data/endpoints/rental";
import type { StoreBooking } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { setStorageItem } from "@/data/storage";
import { bookRide } from "./book-ride";

vi.mock("@/data/endpoints/rental");

const ride = { id: 21, start_time: 36_000, end_time: 43_200 };
const due = { id: 4, status: "payment_due", start_time: 36_000, end_time: 43_200, items: { id: 21 } };

test.each<[string, object, object, boolean]>([
  ["is paid for where it was left unpaid", {}, { order_id: 4 }, false],
  ["is booked anew once its time to pay is over", { status: "payment_failure" }, { order_id: 9 }, true],
  ["is another one with another bike", { items: { id: 22 } }, { order_id: 9 }, true],
  ["is another one that begins later", { start_time: 39_600 }, { order_id: 9 }, true],
  ["is another one that ends later", { end_time: 46_800 }, { order_id: 9 }, true],
  ["is booked again after one that was paid", { id: 5, status: "upcoming" }, { order_id: 9 }, true],
  ["isn't while its payment has come late", { status: "upcoming" }, { isPaid: true }, false],
])("a ride %s", async (_name, changes, result, isAdded) => {
  setStorageItem("Charged-Order", "4");
  const orders = [{ ...due, ...changes } as StoreBooking];
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders });
  const add = vi.mocked(addStoreBooking).mockClear();
  add.mockResolvedValue({ status: "success", order_id: 9 });
  expect(await bookRide(ride)).toEqual(result);
  expect(add.mock.calls).toEqual(isAdded ? [[ride]] : []);
});

test("nothing is booked while earlier bookings can't be known, and a refusal is told in its own words", async () => {
  const add = vi.mocked(addStoreBooking).mockClear();
  vi.mocked(getStoreBookings).mockRejectedValueOnce(new RequestFailure("failed", "Not now."));
  expect(await bookRide(ride)).toEqual({ message: "Not now." });
  expect(add).not.toHaveBeenCalled();
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders: [] });
  add.mockResolvedValue({ status: "failure", message: "Somebody else was faster." });
  expect(await bookRide(ride)).toEqual({ message: "Somebody else was faster." });
  // It may be booked all the same.
  add.mockRejectedValueOnce(new RequestFailure("failed", "No answer came.", true));
  expect(await bookRide(ride)).toEqual({
    message:
      "No answer came. Please try once more: if this ride is booked already, you pay for that booking.",
  });
});
