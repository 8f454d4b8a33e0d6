import type { Page } from "playwright-core";
import { expect, test, vi } from "vitest";
import { openAs, useBrowser } from "./browser";

// Five minutes pass each second, so that there is something to tell.
vi.hoisted(() => void (process.env.PLATFORM_SPEED = "300"));
useBrowser();

/** The phone comes back to the page after some minutes in a pocket. */
const wake = (page: Page) =>
  page.evaluate(() => {
    const then = Date.now;
    Date.now = () => then() + 6 * 60_000;
    document.dispatchEvent(new Event("visibilitychange"));
  });

test("the drawer leads to all notifications, where new ones arrive", async () => {
  const page = await openAs("generic", "/more");
  await page.getByRole("button", { name: /^Notifications/ }).click();
  await page.getByRole("link", { name: "View All Notifications" }).click();
  const entries = page.locator("#user-full-notification-view .notification-entry");
  await entries.first().waitFor();
  const newest = await entries.first().innerText();
  await expect.poll(() => entries.first().innerText(), { timeout: 30_000 }).not.toBe(newest);
  // They push out the oldest: a large fleet would fill the page by the thousand.
  expect(await entries.count()).toBe(30);

  // The network may come back later than the user.
  await page.context().setOffline(true);
  const failed = page.waitForEvent("requestfailed", (request) => request.url().includes("events/list"));
  await wake(page);
  await failed;
  await page.waitForTimeout(300);
  expect(await page.getByText("Unable to load data!").count()).toBe(0);
});

test("the platform's owner sees the events of the partner that the filter names", async () => {
  const page = await openAs("owner", "/kelvra-x/more");
  const asked = page.waitForRequest(/events\/list/);
  await page.getByRole("button", { name: "Notifications" }).click();
  expect((await asked).url()).toContain("/vendors/1100/clients/all/applications/16/events/list");
  await page.getByRole("dialog").getByText("Northfield Power Rentals").waitFor();

  await page.getByRole("link", { name: "View All Notifications" }).click();
  await page.locator("#user-full-notification-view .notification-entry").first().waitFor();
  const renewed = page.waitForRequest(/vendors\/1100.*events\/list/);
  // Who comes back after a while is shown what has happened since.
  await wake(page);
  await renewed;
});
