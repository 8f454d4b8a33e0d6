import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

test("a card leads to its generator, whose figures agree, and whose choices outlast the visit", async () => {
  const page = await openAs("generators", "/dg-monitoring/dashboard", { viewport: desktop });
  const row = page.locator(".generator-row").filter({ has: page.getByRole("switch") });
  await row.first().getByRole("strong").click();
  const card = page.locator(".panel-card").first();
  const lastRun = card.getByText(/\d\d \w{3} \d{4}, .* to /);
  const period = (await lastRun.textContent())!.trim();
  await card.getByRole("button", { name: "Detailed View" }).click();
  await page.waitForURL(/detailed-view\/?\?.*thing_id=\d+/);
  await page.getByRole("region", { name: "Last DG Run Details" }).getByText(period).waitFor();

  const name = page.locator(".machine-header h1");
  const first = await name.textContent();
  const onlyActive = page.getByRole("switch", { name: "View only active fault" });
  await onlyActive.click();
  await page.getByRole("button", { name: "Other things" }).click();
  await page
    .getByRole("list", { name: "Things" })
    .getByRole("button")
    .filter({ hasNotText: first! })
    .first()
    .click();
  await expect.poll(() => name.textContent()).not.toBe(first);
  const second = await name.textContent();

  await page.goBack();
  await page.goBack();
  await page.waitForURL(/dashboard/);
  // The card is open as it was.
  await card.getByText(period).waitFor();
  await page.goForward();
  await page.goForward();
  await expect.poll(() => name.textContent()).toBe(second);

  // An address that names no generator shows the one last looked at.
  await page.evaluate("location.hash = '/more'");
  await name.waitFor({ state: "detached" });
  await page.evaluate("location.hash = '/detailed-view'");
  await expect.poll(() => name.textContent()).toBe(second);
  expect(await onlyActive.isChecked()).toBe(true);
});
