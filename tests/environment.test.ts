import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";

useBrowser();

test("a station is found by its index, opens with the same one, and Back leads to the list", async () => {
  const page = await openAs("air", "/environment-monitoring");
  await page.getByRole("button", { name: "List View" }).click();
  const row = page.locator(".air-row", { hasText: "Severe" }).first();
  const name = await row.locator(".air-row-name > strong").innerText();
  await row.click();

  const panel = page.getByRole("region", { name, exact: true });
  await panel.getByText("AQI | Severe").waitFor();
  await panel.getByText("Major Pollutant: PM2.5").waitFor();
  await page.getByText("Hourly Average Report").waitFor();

  await page.goBack();
  await row.waitFor();
  expect(await panel.count()).toBe(0);
});

test("a message sent to the display board is there after a reload, and nobody else has the page", async () => {
  const page = await openAs("generic", "/dds");
  await page.getByText("No messages sent till now").waitFor();
  await page.getByLabel("Modify DDS Message:").fill("Wear your helmet");
  await page.getByRole("button", { name: "Send" }).click();
  await page.getByText("Message sent successfully.").waitFor();
  await page.reload();
  await page.locator(".dds-current", { hasText: "Wear your helmet" }).waitFor();

  const other = await openAs("water", "/dds");
  await other.getByText("Go To Home Page").waitFor();
});
