import { readFile } from "node:fs/promises";
import type { Download } from "playwright-core";
import { readSheet } from "read-excel-file/node";
import { expect, test } from "vitest";
import { writeQuery } from "@/data/page-paths";
import { readIsoTime } from "@/data/time";
import { desktop, holdRequests, openApplication, openAs, signIn, useBrowser } from "./browser";
import { shiftClock } from "./clock";
import { download } from "./download";

useBrowser();

const contentOf = async (file: Download) => readFile(await file.path());

const refusal = { json: { status: "403", message: "Access denied" } };

test("of a long list the user chooses, reads tab by tab, and gets the same figures in every format", async () => {
  const page = await openAs("generators", "/reports/template-reports", { viewport: desktop });
  const apply = page.getByRole("button", { name: "Apply" });
  expect(await apply.isDisabled()).toBe(true);
  await page.getByRole("combobox", { name: "Select Thing" }).click();
  const options = page.locator(".ant-select-item-option", { hasNotText: "Select All" });
  await options.nth(0).click();
  await options.nth(1).click();
  await page.getByText("Customize your report").click();
  await apply.click();

  const hours = page.locator(".report-summary dd").first();
  const ofFirst = await hours.innerText();
  await page.getByRole("tab").nth(1).click();
  await hours.filter({ hasNotText: ofFirst }).waitFor();
  const name = await page.getByRole("tab", { selected: true }).innerText();
  // Today's figures still grow.
  const [date, time] = await page
    .locator(".report-table tr.ant-table-row")
    .nth(2)
    .locator("td")
    .allInnerTexts();

  const csv = String(await contentOf(await download(page, "CSV")));
  const ofThing = csv.split("Asset: ").find((part) => part.startsWith(name));
  expect(ofThing).toContain(`"${date}","${time}"`);

  const sheet = await readSheet(await contentOf(await download(page, "XLSX")));
  const day = sheet.find((cells) => cells[0] === date && cells[1] === time);
  expect(day?.[3]).toBeTypeOf("number");

  const pdf = await download(page, "PDF");
  expect(pdf.suggestedFilename()).toBe("Daily Report.pdf");
  expect(String(await contentOf(pdf))).toMatch(/^%PDF/);
}, 180_000);

test("a name that no font of the file has is drawn into it", async () => {
  const page = await openApplication("/reports/lifetime-reports", { viewport: desktop });
  await page.route(/things\/list/, async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replace('"Khed DG 1"', '"खेड 1"') });
  });
  await signIn(page, "generators");
  await page.getByText("खेड 1").first().waitFor();
  expect(String(await contentOf(await download(page, "PDF")))).toContain("/ImageMask true");
});

test("the file of a report of all things holds what the screen shows, without asking again", async () => {
  const page = await openAs("generators", "/reports/parameter-reports", { viewport: desktop });
  const row = page.locator(".report-table tr.ant-table-row").first();
  await row.waitFor();
  const [name, time] = await row.locator("td").allInnerTexts();
  await page.route(/things\/(list|data)/, (route) => route.abort());
  expect(String(await contentOf(await download(page, "CSV")))).toContain(`"${name}","${time}"`);
});

test("a file that is still prepared when another period is chosen is of that period", async () => {
  const page = await openAs("generators", "/reports/parameter-reports", { viewport: desktop });
  await page.locator(".report-table tr.ant-table-row").first().waitFor();
  const go = await holdRequests(page, "**/*worker*.js");
  await page.getByRole("button", { name: "Download" }).click();
  await page.getByRole("combobox", { name: "Date range" }).click();
  await page.locator(".ant-select-item-option", { hasText: "Yesterday" }).click();
  go();
  const dialog = page.getByRole("dialog");
  await dialog.getByText("CSV", { exact: true }).click();
  const [file] = await Promise.all([
    page.waitForEvent("download"),
    dialog.getByRole("button", { name: "Download" }).click(),
  ]);
  expect(String(await contentOf(file))).toMatch(/"From: (.+), 00:00 to \1, 23:59"/);
});

test("a period that is chosen before the things are there counts more than the one in the address", async () => {
  const page = await openAs("generators", "/reports", { viewport: desktop });
  const go = await holdRequests(page, /things\/list/);
  const report = "/reports/template-reports?things=[30010001]";
  await page.evaluate(`location.hash = "${report}&period=Last_7_days"`);
  await page.getByRole("combobox", { name: "Date range" }).click();
  await page.locator(".ant-select-item-option", { hasText: "Yesterday" }).click();
  go();
  await page.waitForURL(/things=%5B30010001%5D&period=Yesterday$/);
  await expect.poll(() => page.locator(".report-table tr.ant-table-row").count()).toBe(1);
});

test("an address that is opened in the window of the same report is followed", async () => {
  const page = await openAs("generators", "/reports/template-reports?things=[30010001]&period=Last_7_days");
  await page.getByText("Khed DG 1").first().waitFor();
  await page.evaluate(() => (location.hash = "/reports/template-reports?things=[30010002]&period=Yesterday"));
  await page.getByText("Koregaon DG 1").first().waitFor();
  expect(await page.getByText("Khed DG 1").count()).toBe(0);
});

test.each([
  "template-reports?things=[1]&period=Yesterday",
  "fuel-tank/daily-reports?things=[1]&period=Yesterday",
  "fuel-tank/daily-reports?thing_id=1",
])("where nothing is left of what an address names, it asks what to show: %s", async (report) => {
  const page = await openAs("generators", `/reports/${report}`);
  await page.getByRole("combobox", { name: "Select Thing" }).waitFor();
});

test("all meters, chosen in another order than listed, keep it for another period", async () => {
  const meters = "[30080035,30080034,30080033]";
  const page = await openAs(
    "generic",
    `/reports/energy-meter/availability-reports?things=${meters}&period=Yesterday`,
    { viewport: desktop },
  );
  const first = page.locator(".report-table tr.ant-table-row").first();
  await first.getByText("Bhayandar").waitFor();
  await page.getByRole("combobox", { name: "Date range" }).click();
  await page.locator(".ant-select-item-option", { hasText: "Last 7 days" }).click();
  await first.locator("td").nth(8).waitFor();
  expect(await first.innerText()).toContain("Bhayandar");
});

const typedDates = writeQuery({
  things: "all",
  from_time: readIsoTime("2026-10-20T00:00:00+05:30"),
  upto_time: readIsoTime("2026-11-17T23:59:59+05:30"),
});

test("after the night on which typed dates ended, figures that grew are renewed, on the page of the table that somebody reads", async () => {
  const page = await openAs("generic", `/reports/vehicle/daily-reports${typedDates}`, { viewport: desktop });
  await page.getByRole("listitem", { name: "2" }).click();
  const lastDate = page.locator(".report-table tr.ant-table-row").last().locator("td").first();
  const oldest = await lastDate.innerText();
  const distance = page.locator(".report-summary dd").first();
  const before = await distance.innerText();

  // A laptop that wakes up may not reach anything yet.
  await page.route("**/things/data*", (route) => route.abort());
  await page.evaluate(shiftClock, 50_000_000);
  await page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));
  await page.getByText("These figures could not be refreshed.").waitFor();
  expect(await distance.innerText()).toBe(before);

  await page.route("**/things/data*", async (route) => {
    const response = await route.fetch();
    const grown = (await response.text()).replaceAll('"sum":', '"sum":1');
    await route.fulfill({ response, body: grown });
  });
  await page.getByRole("button", { name: "Try again" }).click();
  await distance.filter({ hasNotText: before }).waitFor();
  expect(await lastDate.innerText()).toBe(oldest);
});

test("a refused or lost request is said, and becomes neither a report nor a file", async () => {
  const page = await openAs("generic", "/reports/vehicle/daily-reports");
  await page.getByText("Total Distance").waitFor();
  await page.route("**/things/data*", (route) => route.fulfill(refusal));

  await page.getByRole("button", { name: "Download" }).click();
  await page.locator(".ant-message").getByText("Access denied").waitFor();
  expect(await page.getByRole("dialog").count()).toBe(0);

  await page.unrouteAll();
  await page.route("**/things/data*", (route) => route.abort());
  await page.getByRole("switch").click();
  const retry = page.getByRole("button", { name: "Try again" });
  await retry.waitFor();
  expect(await page.getByText("Total Distance").count()).toBe(0);
  await page.unrouteAll();
  await retry.click();
  await page.getByText("Total Distance").waitFor();
});

const GONE = 1;

test.each([
  ["template-reports", "xls", "March.xlsx", 30_010_002, "March"],
  ["fault-reports", "csv", "Fault Parameter Report.pdf", 30_010_002, undefined],
  ["dg-run-reports", "csv", "March.csv", GONE, "March"],
  ["custom-reports", "xls", "March.xlsx", GONE, "March"],
])("a host that opens %s for %s is told once of %s", async (path, type, fileName, thing, name) => {
  const page = await openAs("generators", "/more");
  const told: string[] = [];
  await page.exposeFunction("reportGenerationCompleted", (saved: string) => told.push(saved));
  const [from_time, upto_time] = [readIsoTime("2026-03-01"), readIsoTime("2026-03-08")];
  const input = { things: [thing], device_id_list: [thing], from_time, upto_time, type, name };
  await page.exposeFunction("getInputDataSet", () => input);
  const [file] = await Promise.all([
    page.waitForEvent("download"),
    page.evaluate((address) => (location.hash = address), `/reports/${path}?download=true`),
  ]);
  await page.getByText("Your report is saved as").waitFor();
  expect(file.suggestedFilename()).toBe(fileName);
  await expect.poll(() => told).toEqual([fileName]);
  expect(await page.getByRole("button", { name: "Customize" }).count()).toBe(0);
});
