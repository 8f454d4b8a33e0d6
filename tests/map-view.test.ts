import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";

useBrowser();

test("on a phone: a thing is searched, opened from its pin with all its tabs, and Back ends the search", async () => {
  const page = await openAs("generic", "/map-view");
  await page.locator(".frame-notices section", { hasText: "Cookies" }).getByRole("button").click();
  const search = page.getByPlaceholder("Search Assets");
  await search.pressSequentially("uran flow");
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
