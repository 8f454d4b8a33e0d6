import { readFile } from "node:fs/promises";
import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";
import { scrollFrom } from "./steps";

useBrowser();

test("a trip of the list opens with its figures, route and charts, and becomes a file", async () => {
  const page = await openAs("generic", "/reports/tanker-truck/trip-reports");
  const row = page.locator(".report-table tr.ant-table-row").first();
  await row.waitFor();
  await page.getByText("Last 30 Days").click();
  await page.locator(".ant-select-item-option", { hasText: "Last 7 days" }).click();
  await page.waitForURL(/period=/);
  await row.waitFor();
  const figures = (await row.locator("td").allInnerTexts()).slice(4, -1);
  await row.getByRole("link", { name: "Details" }).click();

  const trip = page.locator("#trip_details");
  await trip.getByRole("list", { name: "Route" }).getByRole("listitem").first().waitFor();
  expect(await trip.locator(".report-summary dd").allInnerTexts()).toEqual(figures);
  await trip.getByRole("heading", { name: "Fuel" }).scrollIntoViewIfNeeded();
  await trip.getByText("Fuel Level (%)", { exact: true }).waitFor();

  const [file] = await Promise.all([
    page.waitForEvent("download"),
    trip.getByRole("button", { name: "Download PDF" }).click(),
  ]);
  expect(file.suggestedFilename()).toBe("Trip Details.pdf");
  expect(String(await readFile(await file.path()))).toMatch(/^%PDF/);

  await trip.getByRole("button", { name: "Back" }).click();
  await page.getByText("Total Trips").waitFor();
  await page.getByText("Last 7 days").waitFor();
  // That was a step back: Back would not open the trip again.
  await page.goForward();
  await trip.waitFor();
});

test("a finger that begins on a trip's map scrolls the page", async () => {
  const trip = "trip=1&thing_id=30080025&start_time=1794789000&end_time=1794810600";
  const address = `/reports/tanker-truck/trip-reports/details?${trip}`;
  const page = await openAs("generic", address, { hasTouch: true });
  expect(await scrollFrom(page.getByRole("region", { name: "Map" }))).toBeGreaterThan(100);
  await page.getByText("Two fingers move the map").waitFor();
});
