import type { ReactNode } from "react";
import { act, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import {
  calculateRentalBill,
  getStoreBookings,
  initiatePayment,
  verifyPayment,
} from "@/data/endpoints/rental";
import { getUserProfile } from "@/data/endpoints/session";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { RENEWAL, setUserZone } from "@/data/time";
import { showToastsWith } from "@/data/toast";
import { press, textsOf } from "@/kit/fake-user";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { phone } from "@/phone";
import { keepForVerification } from "../payment/settle";
import { Bookings } from "./Bookings";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/session");

/** Once a ride is paid for. */
const askedForDocuments = "Upload documents for hassle-free pickup from Hub!";

beforeEach(() => void vi.clearAllMocks());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([
  ["it can't be known", (refuse: () => void) => refuse()],
  ["it doesn't come", () => void vi.advanceTimersByTime(2000)],
])("rides wait for the warning about documents, which would push them down, until %s", async (_, end) => {
  vi.useFakeTimers();
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders: [{ id: 1, start_time: 1e9 }] });
  let refuse = () => {};
  vi.mocked(getUserProfile).mockReturnValue(
    new Promise((_, reject) => (refuse = () => reject(new RequestFailure("failed", "No network")))),
  );
  const page = { client_id: 1, location: { pathname: "/store/bookings" } } as PageProps;
  render(<Bookings {...page} />, { wrapper: MemoryRouter });
  await act(async () => {});
  expect(screen.queryByRole("article")).toBeNull();
  await act(async () => end(refuse));
  screen.getByRole("article");
});

test("the latest ride comes first, with its hours and state, and its details tell what each part costs", async () => {
  setUserZone("Asia/Kolkata");
  const at = (clock: string) => Date.parse(`2026-11-${clock}+05:30`) / 1000;
  const ride = { id: 2, status: "upcoming", start_time: at("17T11:00"), end_time: at("18T12:00") };
  vi.mocked(getStoreBookings).mockResolvedValue({
    status: "success",
    orders: [
      { ...ride, id: 1, status: "vendor_cancelled" },
      { ...ride, items: { id: 21, name: "Zip City", images: ["city.png", "side.png"] } },
    ],
  });
  vi.mocked(getUserProfile).mockResolvedValue({ status: "success", aadhar: { front: "a" } });
  vi.mocked(calculateRentalBill).mockResolvedValue({
    status: "success",
    hourly_rate: 60,
    total_hour: 25,
    total_bill: 1500,
    gst_percentage: 18,
    gst: 270,
    grand_total_bill: 1770,
  });
  const history = { push: vi.fn<(to: string) => void>(), returnTo: vi.fn<(to: string) => void>() };
  const bookingsAt = (pathname: string) => (
    <Bookings {...({ location: { pathname }, history } as unknown as PageProps)} />
  );
  const { rerender, container } = await act(async () =>
    render(bookingsAt("/store/bookings"), { wrapper: MemoryRouter }),
  );
  expect(screen.getAllByRole("article").map(({ textContent }) => textContent)).toEqual([
    // Only who still has to go there is shown the way.
    "Upcoming RideTue, Nov 17, 11:00 AM - Wed, Nov 18, 12:00 PM Pune, Riverside HubOpen in maps",
    " Cancelled - by Hub ManagerTue, Nov 17, 11:00 AM - Wed, Nov 18, 12:00 PM Pune, Riverside Hub",
  ]);
  const pictures = () => [...container.querySelectorAll("img")].map((picture) => picture.getAttribute("src"));
  expect(pictures()).toEqual(["city.png"]);
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  await press("Open in maps");
  expect(openOutside.mock.calls).toEqual([[expect.stringMatching(/=18\.5308,73\.8475$/)]]);
  screen.getByText("Upload documents for hassle-free vehicle pickup from hub!");
  await act(async () => screen.getAllByRole("button", { name: /Nov 17/ })[0]!.click());
  expect(history.push).toHaveBeenCalledWith("/store/bookings/details");
  await act(async () => rerender(bookingsAt("/store/bookings/details")));
  expect(pictures()).toEqual(["city.png"]);
  const told = [...container.querySelectorAll("dl > div")].map((line) =>
    [...line.children].map(({ textContent }) => textContent).join(": "),
  );
  expect(told.filter((line) => !/^(City|Hub)/.test(line))).toEqual([
    "Pick up: 17 Nov 2026, 11:00 AM",
    "Drop: 18 Nov 2026, 12:00 PM",
    "Duration: 1 day 1 hr",
    "Total Cost: Rs 1500",
    "Hourly Rate: Rs 60",
    "GST (18%): Rs 270",
    "Grand Total: Rs 1770",
  ]);
  expect(vi.mocked(calculateRentalBill).mock.lastCall).toEqual([
    { id: 21, start_time: ride.start_time, end_time: ride.end_time },
  ]);
  // It begins while its details are open.
  const former = { id: 3, status: "completed", start_time: at("10T11:00"), end_time: at("10T15:00") };
  const orders = [
    { ...former, items: { id: 22, name: "Zip Tour" } },
    { ...ride, status: "ongoing", items: { id: 21, name: "Zip City" } },
  ];
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders });
  await act(async () => tellLostAnswer());
  expect(textsOf(".store-card > div", container)).toContain("Zip CityOngoing");
  await press("Back");
  expect(history.returnTo).toHaveBeenCalledWith("/store/bookings");
  await act(async () => rerender(bookingsAt("/store/bookings")));
  vi.mocked(calculateRentalBill).mockResolvedValue({ status: "failure", message: "No tariff now." } as never);
  await act(async () => screen.getByRole("button", { name: /Nov 10/ }).click());
  await act(async () => rerender(bookingsAt("/store/bookings/details")));
  expect(textsOf(".store-card > div", container)).toContain("Zip TourCompleted");
  expect(vi.mocked(calculateRentalBill).mock.lastCall).toEqual([
    { id: 22, start_time: former.start_time, end_time: former.end_time },
  ]);
  // Without its price there are no amounts in its place.
  expect(textsOf("[role=alert] p, .price-structure", container)).toEqual(["No tariff now."]);
});

test("a ride that begins, and documents that the hub approves, show so within minutes in the open list", async () => {
  vi.useFakeTimers();
  const ride = { id: 4, start_time: 1e9, end_time: 1e9 + 3600 };
  const documents = { aadhar: { front: "a1", back: "a2" }, driving_licence: { front: "d1", back: "d2" } };
  vi.mocked(getStoreBookings).mockResolvedValue({
    status: "success",
    orders: [{ ...ride, status: "upcoming" }],
  });
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success", ...documents, dl_verified: 2 });
  const page = { client_id: 1, location: { pathname: "/store/bookings" } } as PageProps;
  await act(async () => render(<Bookings {...page} />, { wrapper: MemoryRouter }));
  const shown = () => [
    textsOf(".store-warning").length,
    ...textsOf("article").map((text) => text.split(/\w{3}, /)[0]),
  ];
  expect(shown()).toEqual([1, "Upcoming Ride"]);
  vi.mocked(getStoreBookings).mockResolvedValue({
    status: "success",
    orders: [{ ...ride, status: "ongoing" }],
  });
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success", ...documents, dl_verified: 1 });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(shown()).toEqual([0, "Ongoing"]);
});

test("without a chosen ride the details lead to the list, where a ride without its bike says that it can't be opened", async () => {
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success" });
  const orders = [{ id: 1, status: "completed", start_time: 1e9, end_time: 1e9 + 3600 }];
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders });
  const history = { push: vi.fn<(to: string) => void>(), replace: vi.fn<(to: string) => void>() };
  const toast = vi.fn<(type: string, text: ReactNode) => void>();
  showToastsWith(toast);
  const bookingsAt = (pathname: string) => (
    <Bookings {...({ location: { pathname }, history } as unknown as PageProps)} />
  );
  const { rerender } = await act(async () =>
    render(bookingsAt("/store/bookings/details"), { wrapper: MemoryRouter }),
  );
  expect(history.replace.mock.calls).toEqual([["/store/bookings"]]);
  const told = ["error", "Booking details incomplete!"];
  expect(toast.mock.calls).toEqual([told]);
  await act(async () => rerender(bookingsAt("/store/bookings")));
  await act(async () => document.querySelector<HTMLElement>(".store-booking-times")!.click());
  expect(history.push).not.toHaveBeenCalled();
  expect(toast.mock.calls).toEqual([told, told]);
});

test("rides that can't be known are no empty list, and who has to send better documents reads why", async () => {
  vi.mocked(getUserProfile).mockResolvedValue({
    ...{ Status: "Success", dl_verified: 2, document_remarks: "Blurred" },
    ...{ aadhar: { front: "a1", back: "a2" }, driving_licence: { front: "d1" } },
  });
  vi.mocked(getStoreBookings).mockRejectedValueOnce(new RequestFailure("failed", "Not now."));
  const page = { client_id: 1, location: { pathname: "/store/bookings" } } as PageProps;
  await act(async () => render(<Bookings {...page} />, { wrapper: MemoryRouter }));
  expect(textsOf("[role=alert] p")).toEqual(["Not now."]);
  expect(screen.queryByText("No Rides Available!")).toBeNull();

  const ride = { start_time: 1e9, end_time: 1e9 + 3600 };
  const statuses = ["completed", "payment_failure", "ongoing", "payment_due"];
  vi.mocked(getStoreBookings).mockResolvedValue({
    status: "success",
    orders: statuses.map((status, id) => ({ ...ride, id, status })),
  });
  await press("Try again");
  expect(textsOf(".store-warning")).toEqual([
    'Your document was rejected by the hub manager due to "Blurred."Upload again',
  ]);
  expect(screen.getByText("Upload again").getAttribute("href")).toBe(
    "/store/account/edit/documents?goBackUrl=/store/bookings",
  );
  // Only what is due can be paid.
  const states = screen.getAllByRole("article").map(({ textContent }) => textContent.split(/\w{3}, /)[0]);
  expect(states).toEqual([
    "Payment PendingTry Again",
    "Ongoing",
    " Cancelled - Payment Failure",
    "Completed",
  ]);
});

test("a payment that fails can be tried again, until the time to pay is over, which is said", async () => {
  vi.mocked(getUserProfile).mockResolvedValue({
    ...{ Status: "Success", aadhar_verified: 1, dl_verified: 0 },
    ...{ aadhar: { front: "a1", back: "a2" }, driving_licence: { front: "d1" } },
  });
  const listed = (status: string) =>
    vi.mocked(getStoreBookings).mockResolvedValue({
      ...{ status: "success" },
      orders: [{ id: 4, status, start_time: 1e9, end_time: 1e9 + 3600 }],
    });
  listed("payment_due");
  const page = { client_id: 1, location: { pathname: "/store/bookings" } } as PageProps;
  const rides = (
    <ThemeProvider>
      <Bookings {...page} />
    </ThemeProvider>
  );
  await act(async () => render(rides, { wrapper: MemoryRouter }));
  // The hub has all documents.
  expect(textsOf(".store-warning")).toEqual([]);
  vi.mocked(initiatePayment).mockResolvedValue({ status: "failure", message: "Nothing is due." });
  // Two quick presses are one payment.
  const tryAgain = screen.getByText("Try Again");
  await act(async () => {
    tryAgain.click();
    tryAgain.click();
  });
  await screen.findByText(
    /^We encountered an issue processing your payment. We kindly ask that you try again!/,
  );
  listed("payment_failure");
  await press("Try Again");
  await screen.findByText("Nothing is due.");
  const charge = [{ purpose: "RENTAL_ORDER", entity_id: 4 }];
  expect(vi.mocked(initiatePayment).mock.calls).toEqual([charge, charge]);
  expect(screen.getByRole("article").textContent).toMatch(/^ Cancelled - Payment Failure/);
  expect(screen.queryByText("Try Again")).toBeNull();
});

test.each([
  [
    "was paid on another phone",
    "upcoming",
    async () => {
      screen.getByText("Your earlier payment has come through. Nothing new was booked or charged.");
      // The list of rides asks for them.
      expect(screen.queryByText(askedForDocuments)).toBeNull();
      await press("Go to My Rides");
    },
  ],
  ["can't be paid any more", "payment_failure", () => screen.findByText("Nothing is due.")],
])("a ride that %s isn't charged, says why, and leads back to the list", async (_, status, isTold) => {
  const ride = { id: 5, start_time: 1e9, end_time: 1e9 + 3600, items: { id: 21, name: "Zip City" } };
  const listed = (status: string) =>
    vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders: [{ ...ride, status }] });
  listed("payment_due");
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success" });
  let answer = () => {};
  vi.mocked(initiatePayment).mockReturnValue(
    new Promise((resolve) => (answer = () => resolve({ status: "failure", message: "Nothing is due." }))),
  );
  const history = { push: vi.fn<(to: string) => void>(), returnTo: vi.fn<(to: string) => void>() };
  const bookingsAt = (pathname: string) => (
    <ThemeProvider>
      <Bookings {...({ location: { pathname }, history } as unknown as PageProps)} />
    </ThemeProvider>
  );
  const { rerender } = await act(async () =>
    render(bookingsAt("/store/bookings"), { wrapper: MemoryRouter }),
  );
  await act(async () => document.querySelector<HTMLElement>(".store-booking-times")!.click());
  await act(async () => rerender(bookingsAt("/store/bookings/details")));
  await press("Try Again");
  listed(status);
  // The list is renewed meanwhile.
  await act(async () => tellLostAnswer());
  expect(history.returnTo).not.toHaveBeenCalled();
  await act(async () => answer());
  await isTold();
  expect(history.returnTo.mock.calls).toEqual([["/store/bookings"]]);
});

test("whose application was ended during a payment reads that it was cancelled or has failed, and is charged nothing new", async () => {
  const heard = new Map<string, (reply?: object) => void>();
  vi.stubGlobal("RazorpayCheckout", { on: heard.set.bind(heard), onResume: () => {} });
  document.dispatchEvent(Object.assign(new Event("resume"), { pendingResult: {} }));
  vi.mocked(verifyPayment).mockResolvedValue({ status: "success", payment_status: "failure" });
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success" });
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders: [] });
  const page = { client_id: 1, location: { pathname: "/store/bookings" } } as PageProps;
  const rides = (
    <ThemeProvider>
      <Bookings {...page} />
    </ThemeProvider>
  );
  const told = () => screen.queryAllByText(/^We have encountered an issue processing your payment/).length;
  const { unmount } = await act(async () => render(rides, { wrapper: MemoryRouter }));
  // Who has no ride needs no documents yet.
  screen.getByText("No Rides Available!");
  expect(textsOf(".store-warning")).toEqual([]);
  await act(async () => heard.get("payment.cancel")!());
  await vi.waitFor(() => expect(told()).toBe(1));
  expect(verifyPayment).not.toHaveBeenCalled();
  unmount();
  expect(told()).toBe(0);
  const reply = { razorpay_order_id: "g7", razorpay_signature: "s" };
  heard.get("payment.success")!(reply);
  await act(async () => render(rides, { wrapper: MemoryRouter }));
  await vi.waitFor(() => expect(told()).toBe(1));
  expect(vi.mocked(verifyPayment).mock.calls).toEqual([[{ order_id: "g7", payment_data: reply }]]);
  expect(initiatePayment).not.toHaveBeenCalled();
});

test("a payment that nobody waits for is verified as the rides open, and again once there is a network", async () => {
  vi.useFakeTimers();
  keepForVerification({ order_id: "g1", payment_data: "signed" });
  vi.mocked(verifyPayment)
    .mockClear()
    .mockResolvedValueOnce({ status: "success", payment_status: "processing" });
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success" });
  vi.mocked(getStoreBookings).mockResolvedValue({ status: "success", orders: [] });
  const page = { client_id: 1, location: { pathname: "/store/bookings" } } as PageProps;
  const rides = (
    <ThemeProvider>
      <Bookings {...page} />
    </ThemeProvider>
  );
  await act(async () => render(rides, { wrapper: MemoryRouter }));
  screen.getByText(/^We could not confirm your payment yet/);
  vi.mocked(verifyPayment).mockResolvedValue({ status: "success", payment_status: "success" });
  for (const event of ["offline", "online"]) window.dispatchEvent(new Event(event));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  screen.getByText("Your order has been placed!");
  screen.getByText(askedForDocuments);
  const charge = [{ order_id: "g1", payment_data: "signed" }];
  expect(vi.mocked(verifyPayment).mock.calls).toEqual([charge, charge]);
});
