import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { documentsOf, signUpRider } from "@demo/rental/riders";
import { ordersOfVendor } from "@demo/rental/orders";
import { payments } from "@demo/store/payments";
import { newPage, platform, storeSignIn, useBrowser } from "./browser";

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
  return { page, rider, charges, hubOrders };
}

const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();
const atCheckout = (page: Page, name: string) =>
  page.frameLocator("iframe").getByRole("button", { name, exact: true }).click();
const book = (page: Page) => page.getByRole("article", { name: "Zip City" }).getByText("Book Now").click();

/** Three hours on 28 November. */
async function chooseRide(page: Page) {
  for (const [end, hour] of [
    ["Pick up", "11:00"],
    ["Drop off", "14:00"],
  ]) {
    await page.getByLabel(`${end} date`).click();
    await page.locator(".ant-picker-dropdown:visible").last().getByTitle("2026-11-28").click();
    await page.locator(".ant-picker-dropdown:visible").waitFor({ state: "detached" });
    await page.getByLabel(`${end} time`).click();
    await page.locator(".ant-select-dropdown:visible").getByTitle(hour).click();
    await page.locator(".ant-select-dropdown:visible").waitFor({ state: "detached" });
  }
  await book(page);
}

test("a rider pays one booking at the third attempt, and uploads both sides of a document", async () => {
  const { page, rider, charges, hubOrders } = await openAsNewRider();
  await chooseRide(page);
  await page.getByText("Rs 212.4").waitFor();
  await press(page, "Proceed to pay");
  await atCheckout(page, "Cancel");
  await page.getByText("Payment unsuccessful!").waitFor();
  await press(page, "Retry Payment");
  await atCheckout(page, "Let the payment fail");
  await page.getByText("Payment unsuccessful!").waitFor();
  expect(hubOrders()).toEqual([]);
  await press(page, "Retry Payment");
  await atCheckout(page, "Pay");
  await page.getByText("Payment Successful.").waitFor();
  expect(charges().map(({ order }) => order)).toEqual([0, 0, 0].map(() => hubOrders()[0]));

  const picture = { name: "card.txt", mimeType: "image/png", buffer: await page.screenshot() };
  for (const [place, side] of ["front", "back"].entries()) {
    await page.locator("input[type=file]").nth(place).setInputFiles(picture);
    await page
      .getByRole("button", { name: `Replace: Aadhaar Card, ${side}`, exact: true })
      .last()
      .waitFor();
  }
  expect(documentsOf(rider.id).aadhar).toEqual({
    front: expect.stringMatching(/aadhar_front_\d+\.png$/),
    back: expect.stringMatching(/aadhar_back_\d+\.png$/),
  });
  const stored = await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));
  expect(stored).not.toMatch(/aadhar|order_|signature/);

  await press(page, "Go to My Rides");
  await page.getByText("Upcoming Ride").waitFor();
  await page.getByText("Upload now").click();
  await press(page, "Done");
  await page.getByRole("button", { name: /Sat, Nov 28, 11:00 AM/ }).click();
  await page.getByText("3 hrs").waitFor();
});

test("a payment whose verification got no answer is not charged again, even from a new preview", async () => {
  const { page, charges, hubOrders } = await openAsNewRider();
  await page.route("**/payments/verify", (route) => route.abort());
  await chooseRide(page);
  await press(page, "Proceed to pay");
  await atCheckout(page, "Pay");
  await page.getByText("We could not confirm your payment").waitFor();

  await press(page, "Back");
  await book(page);
  await press(page, "Proceed to pay");
  await page.getByText("We could not confirm your payment").waitFor();
  await page.unrouteAll();
  await press(page, "Retry Payment");
  await page.getByText("Your earlier payment was successful").waitFor();
  expect([charges().length, hubOrders().length]).toEqual([1, 1]);
});
