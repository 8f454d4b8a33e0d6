import { readFile } from "node:fs/promises";
import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";
import { download } from "./download";

useBrowser();

test("a state's card narrows the tankers, and a tanker opens with its chambers", async () => {
  const page = await openAs("generic", "/tanker-truck/map-view");
  const stopped = page.getByRole("button", { name: /^\d+ Stopped$/ });
  await stopped.click();
  await page.waitForURL(/tanker-truck\/map-view\/\?type=switch_off/);
  const rows = page.locator(".map-thing-row");
  await expect.poll(() => rows.count()).toBe(Number.parseInt(await stopped.innerText(), 10));
  await rows.first().getByRole("button").click();
  await page.getByText("Chamber 1", { exact: true }).waitFor();
});

test("a dispense is found by its id, opened, and written to a file alone", async () => {
  const page = await openAs("dispensers", "/dashboard");
  const rows = page.locator(".delivery-rows > li");
  const id = await rows.nth(3).locator("strong").first().innerText();
  await page.getByPlaceholder("Search Dispense ID").fill(id);
  await expect.poll(() => rows.first().innerText()).toContain(id);

  await rows.first().getByRole("button").click();
  await page.getByRole("heading", { name: `Dispense ID: ${id}` }).waitFor();
  await page.getByRole("button", { name: "Back" }).click();

  await rows.first().waitFor();
  const found = await rows.count();
  // The file holds what the screen shows.
  await page.route(/missions\/list/, (route) => route.abort());
  const file = await download(page, "CSV");
  expect(file.suggestedFilename()).toBe("Transactions.csv");
  const lines = String(await readFile(await file.path())).split("\n");
  expect(lines.filter((line) => line.includes("Dispenser"))).toHaveLength(found);
  // Other programs read it by the places of its lines: the four figures have a gap below each.
  expect(lines[12]).toMatch(/^"Dispense ID"/);
});
