import { expect, test, vi } from "vitest";
import { openAs, useBrowser } from "./browser";

// Five minutes pass each second, so that there is something to tell.
vi.hoisted(() => void (process.env.PLATFORM_SPEED = "300"));
useBrowser();

test("the bell counts what happens, and leads to the thing that it happened to", async () => {
  const page = await openAs("generic", "/more");
  const bell = page.getByRole("button", { name: /^Notifications, / });
  const count = async () => Number(/\d+/.exec((await bell.getAttribute("aria-label"))!)![0]);
  const before = await count();
  await expect.poll(count, { timeout: 30_000 }).toBeGreaterThan(before);

  await bell.click();
  const notifications = page.getByRole("dialog", { name: "All Notifications" });
  await notifications
    .getByRole("heading", { name: /^\w+day, \w+ \d\d, \d{4}$/ })
    .first()
    .waitFor();
  const text = (await notifications.getByRole("link").first().textContent())!;
  await notifications.getByRole("link", { name: text }).first().click();
  await page.getByRole("heading", { level: 1, name: text.split(" - ")[0] }).waitFor();
  await notifications.waitFor({ state: "detached" });
});

test("the drawer leads to all notifications, where new ones arrive", async () => {
  const page = await openAs("generic", "/more");
  await page.getByRole("button", { name: /^Notifications/ }).click();
  await page.getByRole("link", { name: "View All Notifications" }).click();
  const entries = page.locator("#user-full-notification-view .notification-entry");
  await entries.first().waitFor();
  const before = await entries.count();
  await expect.poll(() => entries.count(), { timeout: 30_000 }).toBeGreaterThan(before);
});

test("the platform's owner sees the events of the partner that the filter names", async () => {
  const page = await openAs("owner", "/kelvra-x/more");
  const asked = page.waitForRequest(/events\/list/);
  await page.getByRole("button", { name: "Notifications" }).click();
  expect((await asked).url()).toContain("/vendors/1102/clients/all/applications/16/events/list");
  await page.getByRole("dialog").getByText("Ashgrove Engineering").waitFor();
});
