import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";
import { codeOf } from "./one-time-code";

useBrowser();

const detailsOf = (order_id: number) => `/iot-platform/rental-orders/${order_id}/details`;

test("readings of a set without a device change the bill, one that falls is refused, and another order is cancelled", async () => {
  const page = await openAs("partner", detailsOf(105));
  const bill = page.getByText("Expected Total Bill (Rs)").locator("..");
  await bill.getByText("29500.00").waitFor();
  await page.getByLabel("Enter starting Runhour").fill("100");
  await page.getByRole("button", { name: "Save" }).click();

  await page.getByRole("button", { name: "Add Data" }).click();
  const dialog = page.getByRole("dialog");
  await dialog.getByLabel("Runhour reading at end").fill("90");
  await dialog.getByRole("button", { name: "Save" }).click();
  await page.getByText("can't be below the previous one (100)").waitFor();
  // Ten hours beyond the week's twenty, at 240 each.
  await dialog.getByLabel("Runhour reading at end").fill("130.7");
  await dialog.getByText("Saved as 130").waitFor();
  await dialog.getByRole("button", { name: /Save/ }).click();
  await bill.getByText("31900.00").waitFor();
  await page.getByText("[100 - 130]").waitFor();

  await page.getByRole("button", { name: "Edit", exact: true }).click();
  await page.getByLabel("Runhour Reading", { exact: true }).fill("125");
  await page.getByRole("table").getByRole("button", { name: "Save" }).click();
  await bill.getByText("30700.00").waitFor();

  const [file] = await Promise.all([
    page.waitForEvent("download"),
    page.getByRole("button", { name: "Download" }).click(),
  ]);
  expect(file.suggestedFilename()).toBe("Order Report NPR_105.pdf");

  // The address stays that of the first order: it is the shown one that is cancelled.
  await page.getByRole("button", { name: "Other orders" }).click();
  await page.getByRole("button", { name: /NPR\/108/ }).click();
  await page.getByText("Upcoming", { exact: true }).waitFor();
  await page.getByRole("button", { name: "Order actions" }).click();
  await page.getByRole("menuitem", { name: "Cancel the order" }).click();
  await page.getByRole("button", { name: "Yes, cancel" }).click();
  await page.getByText("Cancelled", { exact: true }).waitFor();
});

test("a representative starts a test drive with the customer's code, closes it and leaves feedback", async () => {
  const page = await openAs("salesrep", detailsOf(163));
  await page.getByText("+91980000").waitFor();
  const dialog = page.getByRole("dialog");
  const code = await codeOf(async () => {
    await page.getByRole("button", { name: "Start" }).click();
    await page.getByText(/Resend OTP in \d+ seconds/).waitFor();
  });
  await dialog.getByRole("button", { name: "Yes, start" }).click();
  await page.getByText("Please enter otp!").waitFor();
  const last = Number(code.at(-1));
  await page.getByLabel("Digit 1").fill(code.slice(0, -1) + ((last + 1) % 10));
  // A finger seldom meets the place behind the digit.
  await page.getByLabel("Digit 6").click({ position: { x: 4, y: 8 } });
  await page.keyboard.press("Backspace");
  await page.keyboard.type(String(last));
  await dialog.getByRole("button", { name: "Yes, start" }).click();
  await page.getByText("Ongoing", { exact: true }).waitFor();

  await page.getByRole("button", { name: "Order actions" }).click();
  await page.getByRole("menuitem", { name: "Close the order" }).click();
  await dialog.getByRole("button", { name: "Yes, close" }).click();
  await dialog.getByLabel("Very satisfied").check();
  await dialog.getByRole("button", { name: "Save" }).click();
  await dialog.getByText(/^Sunil Das, 17 Nov/).waitFor();
  await page.getByText(/^by Sunil Das at 17 Nov/).waitFor();
});

test("a drive of 72 hours is drawn before its addresses have come", async () => {
  const page = await openAs("drivemanager", detailsOf(153), { viewport: desktop });
  let asked = 0;
  let answer!: () => void;
  const mayAnswer = new Promise<void>((resolve) => (answer = resolve));
  await page.route("**/places/**", async (route) => {
    asked++;
    await mayAnswer;
    await route.continue();
  });
  await page.getByRole("button", { name: "Other orders" }).click();
  await page.getByRole("button", { name: /ENQ-1002/ }).click();

  await page.locator(".drive-map").getByTitle("End").waitFor();
  await page.locator(".drive-charts svg").getByText("Fuel Level").waitFor();
  await page.getByRole("cell", { name: "#1", exact: true }).waitFor();
  const stops = page.getByRole("list", { name: "Route" }).getByRole("listitem");
  expect(await stops.count()).toBe(0);

  answer();
  await stops.first().waitFor();
  expect(asked).toBeLessThanOrEqual(10);
});
