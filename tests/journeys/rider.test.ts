/*
 * Lets a rider and a hub pass one order back and forth on two pages, from sign-up and payment to
 * the bill. Both pages report into one list from before their first visit, and the end of the test
 * searches that list for things that must not be stored or logged. Payments and documents are read
 * straight from the platform's modules, which works because it shares the test's process. Time is
 * moved for the platform and both pages together, so that they agree on when the ride starts.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { documentsOf } from "@demo/rental/riders";
import { accountOf } from "@demo/sessions";
import { payments } from "@demo/store/payments";
import { desktop, newPage, platform, signIn, standing, useBrowser } from "../browser";
import { shiftClock } from "../clock";
import { codeOf } from "../one-time-code";
import { atCheckout, chooseRide } from "../ride";
import { press } from "../steps";

useBrowser();

const MOBILE = "9555000001";
const NAME = "Noor Rahman";

/** Collects all that a page gives to a storage, the console or the analytics, even if only for a moment. */
async function overhear(page: Page, heard: string[]) {
  // The console is the way out of the page: the script below prints there whatever it catches,
  // next to the page's own messages.
  page.on("console", (message) => heard.push(message.text()));
  // An init script runs in every new document ahead of the page's scripts, but not in one already
  // loaded, so this has to come before the first goto.
  await page.addInitScript(() => {
    const tell = (...values: unknown[]) => console.debug(JSON.stringify(values));
    const setItem = Reflect.get(Storage.prototype, "setItem");
    // Both localStorage and sessionStorage inherit this method, so one replacement covers them. It
    // is no arrow function because it needs the storage as its this. A call with "a" and "b"
    // prints [["a","b"]], even if the entry is removed right after.
    Storage.prototype.setItem = function (...entry) {
      tell(entry);
      setItem.apply(this, entry);
    };
    // Calls to these four methods end up in the console with their arguments.
    const heap = { loaded: true, identify: tell, addUserProperties: tell, track: tell, resetIdentity: tell };
    Object.assign(globalThis, { heap });
  });
}

async function signUp(page: Page) {
  await page.goto(`${platform.address}store/open`);
  await page.getByRole("link", { name: "Open the store" }).click();
  await page.getByLabel("Enter your phone number").fill(MOBILE);
  // The code is requested inside the callback, so codeOf is already at work when it is sent.
  const code = await codeOf(async () => {
    await press(page, "Proceed");
    await page.getByText("OTP sent successfully!").waitFor();
  });
  // The whole code goes into the first field; spreading it over the others is left to the page.
  await page.getByLabel("Digit 1").fill(code);
  await page.getByLabel("Name*").fill(NAME);
  await page.getByLabel("Email Address*").fill("noor@example.com");
  await page.getByRole("checkbox").check();
  await press(page, "Create Account");
}

async function upload(page: Page, side: string) {
  const control = (label: string) =>
    page.getByRole("button", { name: `${label}: ${side}`, exact: true }).last();
  // A picture of the button itself serves as the upload: real PNG bytes without a file on disk.
  const buffer = await control("Select File").screenshot();
  // The chooser is awaited before the click that opens it, or its event could be missed.
  const [chooser] = await Promise.all([page.waitForEvent("filechooser"), control("Select File").click()]);
  // The file name says text and the type says PNG. The test later expects stored names ending in
  // .png, so the ending must not come from the file name.
  await chooser.setFiles({ name: "card.txt", mimeType: "image/png", buffer });
  await control("Replace").waitFor();
}

/** For the platform and for every page. */
async function letPass(minutes: number, pages: Page[]) {
  const by = minutes * 60_000;
  // This moves the test's own process, and the loop moves each page. The function is sent to a
  // page as source text, so it can use nothing from outside its body.
  shiftClock(by);
  for (const page of pages) await page.evaluate(shiftClock, by);
}

test("a rider books and pays, the hub hands out a bike and takes it back, and the rider sees the bill", async () => {
  const rider = await newPage();
  const hub = await newPage({ viewport: desktop });
  const heard: string[] = [];
  for (const page of [rider, hub]) await overhear(page, heard);

  await signUp(rider);
  await chooseRide(rider, "2026-11-17");
  await rider.getByText("Rs 212.4").waitFor();
  await press(rider, "Proceed to pay");
  // Both ways of not paying must end in the same message, and each retry leads back to the
  // checkout.
  for (const attempt of ["Cancel", "Let the payment fail"]) {
    await atCheckout(rider, attempt);
    await rider.getByText("Payment unsuccessful!").waitFor();
    await press(rider, "Retry Payment");
  }
  await atCheckout(rider, "Pay");
  await rider.getByText("Payment Successful.").waitFor();
  // A Map keeps the order of insertion, so the results line up with the attempts: cancelled leaves
  // undefined, then "failed", then "paid". All three must belong to one order, hence the set of
  // size 1.
  const attempts = [...payments.values()];
  expect(attempts.map(({ result }) => result)).toEqual([undefined, "failed", "paid"]);
  expect(new Set(attempts.map(({ order }) => order)).size).toBe(1);

  await upload(rider, "Aadhaar Card, front");
  await upload(rider, "Aadhaar Card, back");
  await press(rider, "Go to My Rides");
  await rider.getByRole("link", { name: "Upload now" }).click();
  await upload(rider, "Driving License, front");
  await press(rider, "Done");
  await rider.getByText("Upcoming Ride").waitFor();
  expect(documentsOf(accountOf({ mobile_no: `+91${MOBILE}` })!.id).aadhar).toEqual({
    front: expect.stringMatching(/aadhar_front_\d+_[\w-]{22}\.png$/),
    back: expect.stringMatching(/aadhar_back_\d+_[\w-]{22}\.png$/),
  });

  await hub.goto(platform.address);
  await signIn(hub, "storehub");
  await hub.getByRole("menuitem", { name: /Orders/ }).click();
  const order = hub.getByRole("row", { name: NAME });
  await order.getByRole("link", { name: /^ZR-/ }).click();
  const picture = hub.getByRole("img", { name: "Driving License, front" });
  // The natural width stays 0 until the picture has loaded, and for one that cannot be decoded, so
  // an element with a broken source does not pass.
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(0);
  await press(hub, "Approve");
  await hub.getByLabel("Add Things *", { exact: true }).click();
  await hub
    .locator(`${standing(".ant-select-dropdown")} .ant-select-item-option`)
    .first()
    .click();
  await press(hub, "Save");
  await hub.waitForURL(/details/);
  await hub.getByRole("button", { name: "Order actions" }).waitFor();

  // A booked ride starts with its hour.
  await letPass(60, [rider, hub]);
  await rider.getByRole("link", { name: "Account" }).click();
  await rider
    .getByRole("region", { name: "Driving License" })
    .getByText("verified", { exact: true })
    .waitFor();
  await rider.getByRole("link", { name: "Rides" }).click();
  await rider.getByText("Ongoing").waitFor();

  await hub.getByRole("menuitem", { name: /Orders/ }).click();
  await hub.getByRole("combobox", { name: "Order Status" }).click();
  await hub.locator(standing(".ant-select-dropdown")).getByText("Ongoing", { exact: true }).click();
  await order.getByRole("link", { name: /^ZR-/ }).click();
  await press(hub, "Order actions");
  await hub.getByRole("menuitem", { name: "Close the order" }).click();
  await press(hub, "Yes, close");
  await hub.getByText("Order closed successfully").waitFor();

  await hub.waitForTimeout(2000);
  // Leaving the rides and coming back opens the list anew, after the hub has closed the order.
  await rider.getByRole("link", { name: "Home" }).click();
  await rider.getByRole("link", { name: "Rides" }).click();
  await rider.getByText("Completed").waitFor();
  await rider.getByRole("button", { name: /Tue, Nov 17, 11:00 AM/ }).click();
  await rider.getByText("Rs 212.4").waitFor();

  for (const page of [rider, hub])
    heard.push(await page.evaluate(() => JSON.stringify([{ ...localStorage }, document.cookie])));
  // Proves that the listening worked: with nothing heard, the check below would pass for no
  // reason.
  expect(heard.join()).toMatch(/Auth-Token[^]*Nav Menu/);
  expect(heard.join()).not.toMatch(/aadhar|driving_|blob:|data:image|order_\w{24}|signature/);
}, 180_000);
