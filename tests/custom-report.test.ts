import { readFileSync } from "node:fs";
import { readSheet } from "read-excel-file/node";
import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

test("a custom report of one parameter is read, drawn and downloaded with the same figures", async () => {
  const page = await openAs("single", "/reports/custom-reports");
  // The notice lies over the end of the form.
  await page
    .locator(".frame-notices")
    .getByRole("button", { name: /accept|ok|got it/i })
    .first()
    .click();
  const generate = page.getByRole("button", { name: "Generate Report" });
  await page.getByRole("checkbox", { name: /^Select all/ }).uncheck();
  await page.getByText("Please select parameters !").waitFor();
  expect(await generate.isDisabled()).toBe(true);

  await page.getByRole("button", { name: "Show more" }).click();
  const picker = page.getByRole("dialog");
  await picker.getByLabel("Search here").fill("battery v");
  await picker.getByRole("checkbox", { name: "Battery Voltage", exact: true }).check();
  await picker.getByRole("button", { name: "Ok" }).click();
  await generate.click();

  const summary = page.getByRole("row", { name: /^Battery Voltage/ });
  const average = Number(await summary.getByRole("cell").nth(1).textContent());
  expect(average).toBeGreaterThan(10);
  await page.getByRole("switch", { name: "Graph" }).click();
  await page.locator(".highcharts-legend").getByText("Min-max range").waitFor();

  await page.getByRole("button", { name: "Download" }).click();
  await page.getByRole("dialog").getByText("XLSX").click();
  const download = page.waitForEvent("download");
  await page.getByRole("dialog").getByRole("button", { name: "Download" }).click();
  const rows = await readSheet(readFileSync(await (await download).path()));
  expect(rows.find(([name]) => name === "Battery Voltage (V)")?.[1]).toBe(average);
});

test("leaving a report ends the writing of its file", async () => {
  const page = await openAs("single", "/reports", { viewport: desktop });
  await page.getByRole("link", { name: "Custom Report" }).click();
  await page.getByRole("button", { name: "Generate Report" }).press("Enter");
  const downloads: string[] = [];
  page.on("download", (file) => downloads.push(file.suggestedFilename()));

  await page.getByRole("button", { name: "Download" }).click();
  const started = page.waitForEvent("worker", (worker) => worker.url().includes("pdf.worker"));
  await page.getByRole("dialog").getByRole("button", { name: "Download" }).click();
  const ended = (await started).waitForEvent("close");
  await page.goBack();
  await ended;
  // Back closes the report as it closes a drawer.
  await page.getByRole("button", { name: "Generate Report" }).waitFor();
  expect(downloads).toEqual([]);
  expect(await page.getByText("The report could not be written.").count()).toBe(0);
});
