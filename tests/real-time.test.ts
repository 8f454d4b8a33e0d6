import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";

useBrowser();

test("dials move, another machine is remembered, and going back leaves the page", async () => {
  const page = await openAs("generators", "/more");
  const visit = (path: string) => page.evaluate(`location.hash = "${path}"`);
  const heading = page.locator(".machine-header h1");
  await page.waitForURL(/\/more/);
  await visit("/real-time");
  const dials = page.locator(".gauge-value");
  await dials.first().waitFor();
  const [first, values] = [await heading.textContent(), await dials.allTextContents()];
  await expect.poll(() => dials.allTextContents(), { timeout: 40_000 }).not.toEqual(values);

  await page.getByRole("button", { name: "Other things" }).click();
  const other = page.locator(".thing-entry:not(.selected-thing) .thing-name").first();
  const second = await other.textContent();
  await other.click();
  await expect.poll(() => heading.textContent()).toBe(second);
  await page.getByPlaceholder("Search Thing").waitFor({ state: "detached" });

  await visit("/more");
  await heading.waitFor({ state: "detached" });
  await visit("/real-time");
  await page.waitForURL(/thing_id/);
  expect(await heading.textContent()).toBe(second);

  await page.goBack();
  await page.waitForURL(/\/more/);
  await page.goBack();
  await heading.waitFor();
  await page.goBack();
  await expect.poll(() => heading.textContent()).toBe(first);
  await page.goBack();
  await page.waitForURL(/\/more/);
});
