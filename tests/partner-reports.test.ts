import { readFile } from "node:fs/promises";
import { readSheet } from "read-excel-file/node";
import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";
import { download } from "./download";

useBrowser();

const availability = "/kelvra-x/partner-reports/data-availability-report";

test("a download of data availability that loses a page writes no file and says so; the next has every asset once", async () => {
  const page = await openAs("owner", availability, { viewport: desktop });
  const total = Number(/of (\d+) items/.exec(await page.getByText(/of \d+ items/).innerText())?.[1]);
  let files = 0;
  page.on("download", () => files++);
  const secondPage = /page_no=2&results_per_page=500/;
  await page.route(secondPage, (route) =>
    route.fulfill({ json: { status: "failure", message: "The archive is busy" } }),
  );
  const button = page.getByRole("button", { name: "Download" });
  await button.click();
  await page.getByText("The archive is busy").waitFor();

  await page.unroute(secondPage);
  const told: string[] = [];
  await page.exposeFunction("reportGenerationCompleted", (name: string) => told.push(name));
  const [file] = await Promise.all([page.waitForEvent("download"), button.click()]);
  expect(files).toBe(1);
  await expect.poll(() => told).toEqual([file.suggestedFilename()]);
  const [, ...lines] = await readSheet(await readFile(await file.path()));
  // Neither is unique alone: customers use the same names, and some meters share a device.
  const assets = lines.filter(([name]) => name).map((line) => `${line[0]} ${line[5]}`);
  expect([assets.length, new Set(assets).size]).toEqual([total, total]);
});

test("the filters of data availability live in the address, and Back takes one back", async () => {
  const page = await openAs("owner", availability, { viewport: desktop });
  await page.getByRole("listitem", { name: "2", exact: true }).click();
  await page.getByText(/^26-50 of/).waitFor();
  await page.getByRole("combobox", { name: "Select Vendor" }).click();
  await page.locator(".ant-select-item-option", { hasText: "Harbour Hire" }).click();
  await page.getByText("1-6 of 6 items").waitFor();
  expect(page.url()).toMatch(/filter=vendor_id:1101,date_range:\d{10}-\d{10}$/);
  // Who chooses by keyboard goes on from here.
  expect(
    await page
      .getByRole("combobox", { name: "Select Vendor" })
      .evaluate((one) => one === document.activeElement),
  ).toBe(true);

  const range = page.getByRole("combobox", { name: "Date range" });
  await range.click();
  await page.locator(".ant-select-item-option", { hasText: "Last Week" }).click();
  await page.waitForURL(/date_range:\d{10}-\d{10}$/);
  await page.getByTitle("Last Week").first().waitFor();
  expect(await range.evaluate((one) => one === document.activeElement)).toBe(true);
  await page.reload();
  await page.getByTitle("Last Week").first().waitFor();
  await page.goBack();

  await page.goBack();
  await page.getByText(/^1-25 of/).waitFor();
  expect(await page.getByText("Harbour Hire").filter({ visible: true }).count()).toBe(0);
});

test("a partner without generators reads and downloads that there are none", async () => {
  const page = await openAs("partner", "/iot-platform/partner-reports");
  await page.route(/things\/list/, (route) => route.fulfill({ json: { status: "success", things: [] } }));
  await page.evaluate(() => (location.hash += "/dg-status-report"));
  await page.getByText("Total Things").waitFor();
  expect(await page.locator(".report-summary dd").allInnerTexts()).toEqual(["0", "0", "0"]);
  const file = await download(page, "CSV");
  expect(String(await readFile(await file.path()))).toContain('"Total Things",0');
});

test("at a desk all columns of the status report are in sight", async () => {
  const page = await openAs("rental", "/iot-platform/partner-reports/dg-status-report", {
    viewport: desktop,
  });
  await page.getByText("Dubai DG 1").waitFor();
  const table = page.locator(".report-table .ant-table-content");
  expect(await table.evaluate((one) => one.scrollWidth - one.clientWidth)).toBe(0);
});
