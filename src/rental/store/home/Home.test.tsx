import type { ComponentProps } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import {
  addStoreBooking,
  calculateRentalBill,
  getAvailableRentalAssets,
  getStoreBookings,
  getStoreItemGroups,
  initiatePayment,
  verifyPayment,
} from "@/data/endpoints/rental";
import { getUserProfile } from "@/data/endpoints/session";
import { pictureEndingOf, uploadSide } from "@/data/identity-documents";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { addTime, formatTime, RENEWAL, startOf } from "@/data/time";
import { showToastsWith } from "@/data/toast";
import { press, textsOf, type } from "@/kit/fake-user";
import type { RideWindowFields } from "../../ride/RideWindowFields";
import { windowOf } from "../../ride/window";
import { Home } from "./Home";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/session");
vi.mock("@/data/identity-documents", { spy: true });
vi.mock("@/phone", async (original) => ({
  ...(await original<object>()),
  pay: async () => ({ reply: "signed" }),
}));
vi.mock("../../ride/RideWindowFields", () => ({
  RideWindowFields: ({ booker, value, onChange }: ComponentProps<typeof RideWindowFields>) => (
    <>
      <output>{value.start_time}</output>
      <button type="button" onClick={() => onChange(ride)}>
        Choose the hours of a {booker}
      </button>
    </>
  ),
}));

const toast = vi.fn();
showToastsWith(toast);

const hourOf = (hour: number) => addTime(startOf("day"), 7, "day") + hour * 3600;
const ride = windowOf(hourOf(11), hourOf(13));

const status = "success";
const groups = [
  { id: 21, name: "Zip City" },
  { id: 22, name: "Zip Long" },
  { id: 23, name: "Zip Max", images: ["front.png", "side.png"] },
];
const push = vi.fn<(path: string) => void>();
const page = {
  client_id: 3,
  vendor_id: 2070,
  application_id: 17,
  location: { pathname: "/store/home" },
  history: { push },
};
const open = () =>
  act(async () => render(<Home {...(page as unknown as PageProps)} />, { wrapper: MemoryRouter }));

/** Each bike, and whether it can't be booked. */
const offered = () =>
  screen
    .getAllByRole("article")
    .map((bike) => [
      bike.getAttribute("aria-label"),
      bike.querySelector<HTMLButtonElement>(".ant-btn")!.disabled,
    ]);

test("a rider finds all bikes, then those that are free in the chosen hours, which can be booked", async () => {
  vi.mocked(getStoreItemGroups).mockResolvedValue({ status, groups });
  vi.mocked(getAvailableRentalAssets).mockResolvedValue({ status, things: [], groups: groups.slice(1) });
  await open();
  // Nobody has left a payment behind.
  expect(toast).not.toHaveBeenCalled();
  expect(offered()).toEqual([
    ["Zip City", true],
    ["Zip Long", true],
    ["Zip Max", true],
  ]);
  // A carousel has some of its pictures twice.
  const ofBikes = [...document.querySelectorAll("article img")].map((picture) => picture.getAttribute("src"));
  expect(new Set(ofBikes)).toEqual(new Set(["front.png", "side.png"]));
  expect(vi.mocked(getStoreItemGroups).mock.lastCall).toEqual([2070]);
  fireEvent.change(screen.getByLabelText("Search your ride"), { target: { value: "city" } });
  expect(offered()).toEqual([["Zip City", true]]);
  fireEvent.change(screen.getByLabelText("Search your ride"), { target: { value: "" } });
  vi.mocked(getAvailableRentalAssets).mockRejectedValueOnce(new RequestFailure("failed", "Not now."));
  await press("Choose the hours of a rider");
  expect(textsOf("[role=alert] p, output")).toEqual([String(ride.start_time), "Not now."]);
  await press("Try again");
  expect(offered()).toEqual([
    ["Zip Long", false],
    ["Zip Max", false],
  ]);
  expect(vi.mocked(getAvailableRentalAssets).mock.lastCall).toEqual([
    { vendor_id: 2070, application_id: 17 },
    { from_time: ride.start_time, upto_time: ride.end_time, type: "group" },
  ]);

  vi.mocked(calculateRentalBill).mockResolvedValue({
    ...{ status, hourly_rate: 90, total_hour: 2, total_bill: 180 },
    ...{ gst_percentage: 18, gst: 32.4, grand_total_bill: 212.4 },
  });
  // On the last bike, Zip Max.
  await press("Book Now");
  expect(vi.mocked(calculateRentalBill).mock.lastCall).toEqual([
    { id: 23, start_time: ride.start_time, end_time: ride.end_time },
  ]);
  const told = textsOf(".store-preview :is(h2, dl > div)").filter((line) => !/^(City|Hub)/.test(line));
  const day = formatTime(ride.start_time, "DD MMM YYYY");
  expect(told).toEqual([
    "Zip Max",
    `Pick up${day}, 11:00`,
    `Drop${day}, 13:00`,
    "Duration2 hrs",
    "Hourly RateRs 90",
    "Total CostRs 180",
    "GST (18%)Rs 32.4",
    "Grand TotalRs 212.4",
  ]);
  const pictures = [...document.querySelectorAll(".store-preview img")].map((one) => one.getAttribute("src"));
  expect(new Set(pictures)).toEqual(new Set(["front.png", "side.png"]));

  // Somebody else may have been faster.
  vi.mocked(getAvailableRentalAssets).mockResolvedValue({ status, things: [], groups: [] });
  await press("Back");
  screen.getByText("No Bikes Available");
});

test("a rider who takes time is offered only what others have left, and who has paid is led to the own rides", async () => {
  vi.useFakeTimers();
  vi.mocked(getStoreItemGroups).mockResolvedValue({ status, groups });
  vi.mocked(getAvailableRentalAssets).mockResolvedValue({ status, things: [], groups });
  await open();
  type("Search your ride", "m");
  await press("Choose the hours of a rider");
  // What is sought stays.
  expect(offered()).toEqual([["Zip Max", false]]);
  type("Search your ride", "");
  vi.mocked(getAvailableRentalAssets).mockResolvedValue({ status, things: [], groups: groups.slice(2) });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(offered()).toEqual([["Zip Max", false]]);

  vi.mocked(calculateRentalBill).mockResolvedValue({ status, grand_total_bill: 212.4 } as never);
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success" });
  vi.mocked(getStoreBookings).mockResolvedValue({ status, orders: [] });
  vi.mocked(addStoreBooking).mockResolvedValue({ status, order_id: 400 });
  const data = { orderId: "g1", merchantKey: "k", paymentGatway: "razorpay" };
  vi.mocked(initiatePayment).mockResolvedValue({ status, data });
  vi.mocked(verifyPayment).mockResolvedValue({ status, payment_status: "success" });
  await press("Book Now");
  await press("Proceed to pay");
  // Documents that are sent right away are the rider's own.
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  vi.mocked(uploadSide).mockResolvedValue({ kind: "failed", message: "Upload Failed!" });
  const files = [new File(["x"], "front.png", { type: "image/png" })];
  const [front] = document.querySelectorAll("input[type=file]");
  await act(async () => void fireEvent.change(front!, { target: { files } }));
  await vi.waitFor(() => expect(uploadSide).toHaveBeenCalled());
  expect(vi.mocked(uploadSide).mock.lastCall!.slice(0, 2)).toEqual([3, "aadhar_front"]);
  await press("Go to My Rides");
  expect(push.mock.calls).toEqual([["/store/bookings"]]);
  vi.useRealTimers();
});

test("the store begins at the address of its home page", async () => {
  vi.mocked(getStoreItemGroups).mockResolvedValue({ status, groups });
  const replace = vi.fn<(path: string) => void>();
  const start = { ...page, location: { pathname: "/store" }, history: { replace } };
  await act(async () => render(<Home {...(start as unknown as PageProps)} />, { wrapper: MemoryRouter }));
  expect(replace.mock.calls).toEqual([["/store/home"]]);
});

test("a ride whose first hour comes while its price is open stays there until somebody leaves it, and can't be booked then", async () => {
  vi.useFakeTimers();
  vi.mocked(getStoreItemGroups).mockResolvedValue({ status, groups });
  vi.mocked(getAvailableRentalAssets).mockResolvedValue({ status, things: [], groups: groups.slice(1) });
  await open();
  await press("Choose the hours of a rider");
  await press("Book Now");
  vi.setSystemTime(hourOf(11) * 1000);
  // Who is just paying for it goes on.
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(textsOf(".store-preview h2")).toEqual(["Zip Max"]);
  await press("Back");
  expect(offered()).toEqual([
    ["Zip City", true],
    ["Zip Long", true],
    ["Zip Max", true],
  ]);
  vi.useRealTimers();
});
