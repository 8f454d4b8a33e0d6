import type { Route } from "playwright-core";
import { expect, test, vi } from "vitest";
import { signUpRider } from "@demo/rental/riders";
import { ordersOfVendor } from "@demo/rental/orders";
import { decide, payments } from "@demo/store/payments";
import { loseAnswer, newPage, platform, storeSignIn, useBrowser } from "./browser";
import { atCheckout, book, chooseRide } from "./ride";
import { press } from "./steps";

useBrowser();

let riders = 0;

async function openAsNewRider() {
  const rider = signUpRider({
    name: `Noor Rider ${++riders}`,
    email: "",
    mobile_no: `+91955500000${riders}`,
  });
  const page = await newPage();
  await page.goto(`${platform.address}store/open`);
  await page.evaluate((items) => void Object.assign(localStorage, items), storeSignIn(rider));
  await page.getByRole("link", { name: "Open the store" }).click();
  const charges = () => [...payments.values()].filter(({ order }) => order.customer_id === rider.client_id);
  const hubOrders = () => ordersOfVendor(2067).filter(({ customer_id }) => customer_id === rider.client_id);
  return { page, charges, hubOrders };
}

test("whoever searches before the bikes have come types on when they do", async () => {
  const { page } = await openAsNewRider();
  await page.getByRole("article").first().waitFor();
  let answer!: () => void;
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/item-groups/, (route) => held.then(() => route.continue()));
  await page.reload();
  const search = page.getByLabel("Search your ride");
  await search.fill("zip c");
  answer();
  await page.getByRole("article", { name: "Zip City" }).waitFor();
  await page.keyboard.type("ity");
  expect(await search.inputValue()).toBe("zip city");
});

test("a payment whose verification got no answer is not charged again, even from a new preview", async () => {
  const { page, charges, hubOrders } = await openAsNewRider();
  await page.route("**/payments/verify", (route) => route.abort());
  await chooseRide(page, "2026-11-28");
  await press(page, "Proceed to pay");
  await atCheckout(page, "Pay");
  await page.getByText("We could not confirm your payment").waitFor();

  await press(page, "Back");
  await book(page);
  await press(page, "Proceed to pay");
  await page.getByText("We could not confirm your payment").waitFor();
  await page.unrouteAll();
  await press(page, "Retry Payment");
  await page.getByText("Your earlier payment has come through").waitFor();
  await press(page, "Go to My Rides");
  await page.getByText("Upcoming Ride").waitFor();
  expect([charges().length, hubOrders().length]).toEqual([1, 1]);
});

test("a booking that was left unpaid is paid from the rides", async () => {
  const { page, charges } = await openAsNewRider();
  await chooseRide(page, "2026-11-29");
  await press(page, "Proceed to pay");
  await atCheckout(page, "Cancel");
  await press(page, "Back");
  await page.getByRole("link", { name: "Rides" }).click();
  await press(page, "Try Again");
  await atCheckout(page, "Pay");
  await press(page, "Go to My Rides");
  await page.getByText("Upcoming Ride").waitFor();
  expect(charges().map(({ result }) => result)).toEqual([undefined, "paid"]);
});

test("a ride is booked once, whether the answer was lost or the payment cancelled", async () => {
  const { page, charges, hubOrders } = await openAsNewRider();
  await loseAnswer(page, /store\/bookings\/add/);
  await chooseRide(page, "2026-11-30");
  await press(page, "Proceed to pay");
  await page.getByText("if this ride is booked already").waitFor();
  await press(page, "Retry Payment");
  await page.frameLocator("iframe").getByRole("button", { name: "Cancel" }).waitFor();
  await page.goBack();
  await page.getByText("Payment unsuccessful!").waitFor();
  await page.goBack();

  await book(page);
  await press(page, "Proceed to pay");
  await atCheckout(page, "Pay");
  await press(page, "Go to My Rides");
  await page.getByText("Upcoming Ride").waitFor();
  expect(charges().map(({ result }) => result)).toEqual([undefined, "paid"]);
  expect(hubOrders()).toHaveLength(1);
});

test("a ride that was paid after its checkout was left is booked again only on purpose", async () => {
  const { page, charges, hubOrders } = await openAsNewRider();
  await chooseRide(page, "2026-12-01");
  await press(page, "Proceed to pay");
  await atCheckout(page, "Cancel");
  await press(page, "Back");
  decide(charges()[0], true);
  const start = vi.fn((route: Route) => route.continue());
  await page.route("**/payments/initiate", start);
  await book(page);
  await press(page, "Proceed to pay");
  await page.getByText("Your earlier payment has come through").waitFor();
  expect(start).not.toHaveBeenCalled();

  await press(page, "Go to My Rides");
  await page.getByRole("link", { name: "Home" }).click();
  await chooseRide(page, "2026-12-01");
  await press(page, "Proceed to pay");
  await atCheckout(page, "Pay");
  await page.getByText("Your order has been placed!").waitFor();
  expect([charges().length, hubOrders().length]).toEqual([2, 2]);
});

test("a payment is verified although the phone has ended the application during the checkout", async () => {
  const { page } = await openAsNewRider();
  await page.getByText("Please select Pick up").waitFor();
  await page.route("**/payments/verify", (route) => route.abort());
  const verification = page.waitForRequest("**/payments/verify");
  const reply = { razorpay_order_id: "g1", razorpay_signature: "s" };
  await page.evaluate((result) => {
    const listeners = new Map<string, (reply: unknown) => void>();
    const RazorpayCheckout = {
      on: listeners.set.bind(listeners),
      onResume: () => listeners.get("payment.success")!(result),
    };
    Object.assign(window, { RazorpayCheckout });
    document.dispatchEvent(Object.assign(new Event("resume"), { pendingResult: { result } }));
  }, reply);
  expect((await verification).postDataJSON()).toEqual({ order_id: "g1", payment_data: reply });
  await page.getByText("We could not confirm your payment").waitFor();

  await page.route("**/payments/verify", (route) =>
    route.fulfill({ json: { status: "success", payment_status: "success" } }),
  );
  await chooseRide(page, "2026-11-28");
  await press(page, "Proceed to pay");
  await page.getByText("Your earlier payment has come through. Nothing new was booked").waitFor();
  await press(page, "Go to My Rides");
  await page.getByText("No Rides Available!").waitFor();
});
