import { readFile } from "node:fs/promises";
import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

test("a silent device tells its story in the tabs, and in a file that is whole or not written", async () => {
  const address = "/kelvra-x/devices/assigned/30010008/debug?device_id=30010008";
  const page = await openAs("owner", address, { viewport: desktop });
  const files: string[] = [];
  page.on("download", (file) => files.push(file.suggestedFilename()));
  const open = async (name: string) => {
    await page.getByRole("tab", { name }).click();
    return page.getByRole("tabpanel", { name });
  };
  await page.locator(".debug-facts").getByText("Offline", { exact: true }).waitFor();
  await page.locator(".highcharts-title", { hasText: "Device Status" }).waitFor();
  await (await open("Network Details")).getByText("Last 3 Months Network Strength").waitFor();
  await (await open("Raw Log")).getByText('"id":"KQ30010008"').first().waitFor();
  // The outage that still lasts has no time of coming back.
  await (await open("Offline Logs")).getByRole("cell", { name: "-", exact: true }).waitFor();

  const errors = await open("Device Error");
  expect(page.url()).toContain("device_id=30010008&tab=device_error");
  const total = Number(/of (\d+) items/.exec(await errors.getByText(/^1 - 10 of/).innerText())?.[1]);
  expect(total).toBeGreaterThan(500);

  const secondPage = /errors\/list\?page_size=500&page_number=2/;
  await page.route(secondPage, (route) => route.fulfill({ json: { status: 403, message: "Not this page" } }));
  await errors.getByRole("button", { name: "Download CSV" }).click();
  await page.getByText("Not this page").waitFor();

  await page.unroute(secondPage);
  const [file] = await Promise.all([
    page.waitForEvent("download"),
    errors.getByRole("button", { name: "Download CSV" }).click(),
  ]);
  await page.getByText("CSV Report Downloaded for Device Error Log Data.").waitFor();
  const lines = (await readFile(await file.path(), "utf8")).split(/\r?\n/);
  expect(lines[0]).toContain("Device Error Data : Device QR - KQ30010008");
  expect(lines.filter((line) => /^"\d+\w\w \w{3} \d{4}, /.test(line))).toHaveLength(total);
  expect(files).toEqual([expect.stringMatching(/^Device_Error_Data \d\d-\d\d-2026_00-00_.*\.csv$/)]);
});

test("a thing that the platform refuses shows none of its devices", async () => {
  const page = await openAs("partner", "/iot-platform/things/30010006/devices/0/debug");
  await page.getByText("Hourly Data Availability %").waitFor();
  await page.route(/things\/30010006\/debug\?/, (route) =>
    route.fulfill({ json: { status: 403, message: "Not this thing" } }),
  );
  await page.reload();
  await page.getByText("Not this thing").waitFor();
  expect(await page.getByRole("tab", { name: /^Device - / }).count()).toBe(0);
});
