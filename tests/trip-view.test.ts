import { readFile } from "node:fs/promises";
import { expect, test } from "vitest";
import { desktop, holdRequests, openAs, useBrowser } from "./browser";
import { download } from "./download";

useBrowser();

test("the user filters trips, turns the page, exports all of them, opens one, finds it after a reload and from another page, and goes back", async () => {
  const page = await openAs("generators", "/trip-view/trips", { viewport: desktop });
  const count = page.locator(".report-summary div", { hasText: "Total Trips" }).locator("dd");
  const all = await count.innerText();

  await page.getByRole("button", { name: "More filters" }).click();
  await page.getByRole("textbox", { name: "Make", exact: true }).fill("Tarrow & Sons");
  await page.getByRole("button", { name: "Apply" }).click();
  const total = Number(await count.filter({ hasNotText: new RegExp(`^${all}$`) }).innerText());
  expect(total).toBeGreaterThan(25);
  expect(total).toBeLessThan(Number(all));

  await page.locator(".ant-pagination-next").click();
  await page.getByText(/^26-\d+ of/).waitFor();
  const row = page.locator("tr.ant-table-row").first();
  const [, name, start] = await row.locator("td").allInnerTexts();

  const file = await download(page, "CSV");
  const csv = String(await readFile(await file.path()));
  // Another set may have started since.
  expect(csv.match(/^"#\d+"/gm)?.length).toBeGreaterThanOrEqual(total);
  expect(csv).toContain(`"${name}","${start}"`);
  expect(csv.split("\n")[10]).toContain("Summary");

  await row.getByRole("button").click();
  await page.getByRole("heading", { name }).waitFor();
  await page.getByText("Make: Tarrow & Sons").waitFor();
  await page
    .getByRole("heading", { name: "Generator L-N Voltage" })
    .or(page.getByText("Average"))
    .first()
    .waitFor();
  await page.reload();
  await page.getByText("Make: Tarrow & Sons").waitFor();

  await page.goBack();
  await page.getByText(/^26-\d+ of/).waitFor();
  await page.locator(".ant-pagination-prev").click();
  await page.getByText(/^1-25 of/).waitFor();
  await page.goForward();
  await page.getByText("Make: Tarrow & Sons").waitFor();
  await page.goBack();
  await page.getByText(/^26-\d+ of/).waitFor();

  await page.goBack();
  await page.getByText(/^1-25 of/).waitFor();
  expect(Number(await count.innerText())).toBeGreaterThanOrEqual(Number(all));
  await page.getByRole("button", { name: "More filters" }).click();
  expect(await page.getByRole("textbox", { name: "Make", exact: true }).inputValue()).toBe("");
}, 180_000);

test("who goes back to another filter while the file is prepared gets the trips of that one", async () => {
  const page = await openAs("generators", "/trip-view/trips", { viewport: desktop });
  const count = page.locator(".report-summary div", { hasText: "Total Trips" }).locator("dd");
  const all = Number(await count.innerText());
  await page.evaluate(() => (location.hash += "?filter=thing_id:30010001"));
  await count.filter({ hasNotText: new RegExp(`^${all}$`) }).waitFor();
  const go = await holdRequests(page, /missions\/list/);
  await page.getByRole("button", { name: "Download" }).click();
  await page.goBack();
  go();
  const dialog = page.getByRole("dialog");
  await dialog.getByText("CSV", { exact: true }).click();
  const [file] = await Promise.all([
    page.waitForEvent("download"),
    dialog.getByRole("button", { name: "Download" }).click(),
  ]);
  const csv = String(await readFile(await file.path()));
  expect(csv.match(/^"#\d+"/gm)?.length).toBeGreaterThanOrEqual(all);
});

test("the file of the days holds what the screen shows, without asking again", async () => {
  const page = await openAs("generic", "/trip-view/daily", { viewport: desktop });
  const row = page.locator("tr.ant-table-row").first();
  await row.waitFor();
  const cells = await row.locator("td").allInnerTexts();
  await page.route(/things\/data|missions\/list/, (route) => route.abort());
  const file = await download(page, "CSV");
  const csv = String(await readFile(await file.path()));
  expect(csv).toContain(`"${cells.slice(0, 3).join('","')}"`);
  expect(csv).toMatch(/"Daily Report"\n"From: .*\n"Generated on: /);
});
