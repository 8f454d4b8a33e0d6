import { expect, test } from "vitest";
import { DEMO_PASSWORD } from "@demo/accounts";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

test("on a phone: a thing is searched, opened from its pin with all its tabs, and Back ends the search", async () => {
  const page = await openAs("generic");
  const search = page.getByPlaceholder("Search Assets");
  await search.pressSequentially("uran flow", { delay: 100 });
  await page.locator(".frame-notices section", { hasText: "Cookies" }).getByRole("button").click();
  await expect.poll(() => page.locator(".map-thing-row").count()).toBe(2);
  await page.getByRole("button", { name: "Map View" }).click();
  await expect.poll(() => page.locator(".leaflet-marker-icon").count()).toBe(2);

  await page.getByRole("button", { name: "Uran Flow Meter 2" }).click();
  const sheet = page.getByRole("region", { name: "Uran Flow Meter 2" });
  for (const name of ["Analytics", "Analog View"]) {
    await sheet.getByRole("tab", { name }).click();
    await sheet.locator(".map-tab-body .highcharts-container").first().waitFor();
  }
  await sheet.getByRole("button", { name: "Close" }).click();

  await page.goBack();
  await expect.poll(() => search.inputValue()).toBe("");
});

test("a partner starts a machine on the map of all customers, under the machine's own customer, and comes back to its card", async () => {
  const page = await openAs("partner", "/iot-platform/dg-monitoring/map-view?thing_type=18", {
    viewport: desktop,
  });
  await page.getByRole("button", { name: "List View" }).click();
  const stopped = page.getByRole("switch", { name: "DG Status: Stopped", disabled: false });
  const rows = page.locator(".generator-row");
  const name = (await rows.filter({ has: stopped }).first().getByRole("strong").textContent())!;
  const machine = rows.filter({ has: page.getByText(name, { exact: true }) }).first();

  await machine.locator(stopped).click();
  // Another customer may have a machine of this name.
  await page.getByText(new RegExp(`^${name}, [A-Z]`)).waitFor();
  await page.getByPlaceholder("Enter Password").fill(DEMO_PASSWORD);
  await page.getByRole("button", { name: "Apply Changes" }).click();
  await machine.getByRole("switch", { name: "DG Status: Running" }).waitFor();

  await machine.getByText(name, { exact: true }).click();
  const card = page.locator(".panel-card");
  await card.getByRole("button", { name: "Detailed View" }).click();
  await page.waitForURL(/detailed-view/);
  await page.goBack();
  await card.getByText(name).waitFor();
});

test("on the map, too, a compressor's card has its own readings, not a generator's", async () => {
  const page = await openAs("compressors", "/map-view?thing_id=30070002");
  const card = page.locator(".panel-card");
  await card.getByText("Air Pressure").waitFor();
  await card.getByText("Engine Speed").waitFor();
});

test("on a phone: the chosen channel of a meter stays while its other tab is open", async () => {
  const page = await openAs("generic", "/energy-meter/map-view?thing_id=30080033");
  const sheet = page.getByRole("region", { name: "Mumbai DC Meter 1" });
  await sheet.getByRole("tab", { name: "Analytics" }).click();
  await sheet.getByRole("combobox", { name: "Select a channel" }).click();
  await page.getByTitle("Battery Bank").click();
  const trends = sheet.getByRole("region", { name: "Trend Analytics" });
  await trends.waitFor();
  await sheet.getByRole("tab", { name: "Overview" }).click();
  await sheet.getByRole("region", { name: "Rectifier" }).waitFor();
  expect(await trends.isVisible()).toBe(false);
  await sheet.getByRole("tab", { name: "Analytics" }).click();
  await trends.waitFor();
});

test("a phone on its side keeps room for the map", async () => {
  const page = await openAs("partner", "/iot-platform/dg-monitoring/map-view?thing_type=18", {
    viewport: { width: 844, height: 390 },
  });
  const map = page.getByRole("region", { name: "Map", exact: true });
  await expect.poll(async () => (await map.boundingBox())?.height).toBeGreaterThanOrEqual(120);
});

test("a map that was zoomed without a network is drawn once that is back", async () => {
  const page = await openAs("generators", "/map-view");
  const blank = page.locator(".leaflet-tile:not(.leaflet-tile-loaded)");
  await page.locator(".leaflet-tile-loaded").first().waitFor();
  await page.context().setOffline(true);
  await page.getByRole("button", { name: "Zoom in", exact: true }).click();
  await expect.poll(() => blank.count()).toBeGreaterThan(0);
  await page.context().setOffline(false);
  await expect.poll(() => blank.count()).toBe(0);
});
