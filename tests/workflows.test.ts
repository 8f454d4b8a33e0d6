import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { maintenanceOrderOf } from "@demo/world/ids";
import { desktop, openAs, useBrowser } from "./browser";
import { choose } from "./steps";

useBrowser();

const pressOn = (page: Page) => (name: string) =>
  page.getByRole("button", { name, exact: true }).last().click();

test("a technician completes a fuel fill on the phone, and a manager approves it", async () => {
  const technician = await openAs("workorders");
  await technician.locator(".row-card").filter({ hasText: "Open" }).first().click();
  await pressOn(technician)("Complete Ticket");
  await technician.getByPlaceholder("Enter Fuel Fill Amount").fill("45,9");
  await pressOn(technician)("Complete");
  await technician.locator("#service_details_id").getByText("Closed by Will Odell").waitFor();
  expect(await technician.getByRole("button", { name: "Approve / Reject" }).count()).toBe(0);

  const manager = await openAs("generic", new URL(technician.url()).hash.slice(1), { viewport: desktop });
  const details = manager.locator("#service_details_id");
  await details.getByText("45 L", { exact: true }).waitFor();
  await pressOn(manager)("Approve / Reject");
  await pressOn(manager)("Approve");
  await manager.getByText("Please write your remarks!").waitFor();
  const colleague = await openAs("generic", new URL(technician.url()).hash.slice(1), { viewport: desktop });
  await pressOn(colleague)("Approve / Reject");
  await colleague.getByPlaceholder("Write your remarks").fill("No receipt");
  await manager.getByPlaceholder("Write your remarks").fill("Matches the receipt");
  await pressOn(manager)("Approve");
  await details.getByText("Approved").waitFor();
  await details.getByText("Matches the receipt").waitFor();

  // Who comes too late reads what has been decided.
  await pressOn(colleague)("Reject");
  await colleague.locator("#service_details_id").getByText("Matches the receipt").waitFor();
  await colleague.getByPlaceholder("Write your remarks").waitFor({ state: "hidden" });
});

test("a notification's link finds its work order behind another type and a search, and it is completed", async () => {
  const page = await openAs("sites", "/dg-monitoring/work-orders");
  await page.locator(".row-card").first().waitFor();
  await page.getByPlaceholder("Search Work Orders").fill("door");
  await page.evaluate((id) => (location.hash += `?id=${id}`), maintenanceOrderOf(13810002));
  await pressOn(page)("Scheduled maintenance");
  await pressOn(page)("Complete");
  await pressOn(page)("Yes");
  await page.locator(".row-card").getByText("Completed").waitFor();
  expect(await page.locator(".row-card").count()).toBe(1);
});

test("a delivery whose answer is lost with the network says how it ended, in the table of a tablet", async () => {
  const tablet = { width: 1024, height: 768 };
  const page = await openAs("fuel", "/iot-platform/work-orders", { viewport: tablet });
  await page.getByRole("button", { name: "Complete", exact: true }).first().click();
  await page.getByLabel("Enter Fuel Filled in (Litres)").fill("45");
  await page.route(/services\/\d+\/edit/, async (route) => {
    await route.fetch();
    await page.context().setOffline(true);
    await route.abort();
  });
  await pressOn(page)("Confirm");
  await page.getByText("This list could not be loaded.").waitFor();
  await page.context().setOffline(false);
  await page.getByText(/: Completed by Finn Oakes on .* \(Fuel Filled: 45 L\)/).waitFor();
  await page.getByRole("dialog").waitFor({ state: "hidden" });
});

test("a calibration is raised, followed to its result and downloaded", async () => {
  const page = await openAs("generic", "/workflow/calibration", { viewport: desktop });
  const press = pressOn(page);
  await press("Add Calibration");
  await page.getByRole("combobox", { name: "Thing", exact: true }).fill("Stack 2");
  await page.keyboard.press("Enter");
  await choose(page, "Calibration Type", "Span");
  await choose(page, "Analyzer", /-1\(/);
  await choose(page, "Parameter", "SO2");
  await press("Add Calibration");

  await page
    .getByRole("row")
    .filter({ hasText: "span" })
    .filter({ hasText: "Pending" })
    .getByText("span")
    .click();
  await press("Start");
  await page.getByText("Triggered by Gwen Abel").waitFor();
  await page.getByText("Sensor Drift:").waitFor();
  const [file] = await Promise.all([page.waitForEvent("download"), press("Download")]);
  expect(file.suggestedFilename()).toBe("Calibration Details.pdf");

  await page.goBack();
  await page.locator(".ant-table-row").first().getByText("Successful").waitFor();
});

test("the address names the page of calibrations, and Back takes one back", async () => {
  const page = await openAs("generic", "/workflow/compliance", { viewport: desktop });
  await page.getByRole("tab", { name: "Calibration" }).click();
  await page.waitForURL(/calibration\?page=1$/);
  await page.getByRole("textbox", { name: "Page" }).first().fill("3");
  await page.keyboard.press("Enter");
  await page.waitForURL(/calibration\?page=3$/);
  // As the menu does, if it is pressed meanwhile.
  await page.evaluate(() => (location.hash = "/workflow/calibration"));
  await page.waitForURL(/calibration\?page=1$/);
  await page.goBack();
  await page.waitForURL(/calibration\?page=3$/);
  await page.goBack();
  await page.waitForURL(/calibration\?page=1$/);
  await page.goBack();
  await page.waitForURL(/compliance$/);
});

test("a calibration is not downloaded while its thing is unknown", async () => {
  const page = await openAs("generic", "/workflow/compliance");
  await page.locator(".row-card").first().waitFor();
  await page.route(/things\/list/, (route) => route.abort(), { times: 1 });
  await page.evaluate(() => (location.hash = "/workflow/calibration/details?page=1&id=2"));
  await page.getByText("Could not be loaded").first().waitFor();
  const download = page.getByRole("button", { name: "Download", exact: true });
  expect(await download.isDisabled()).toBe(true);
  await pressOn(page)("Try again");
  await page.getByText("Norval Gases").waitFor();
  expect(await download.isEnabled()).toBe(true);
});

test("a compliance workflow is added, put in progress and commented on", async () => {
  const page = await openAs("generic", "/workflow/compliance", { viewport: desktop });
  const press = pressOn(page);
  await press("Add Workflow");
  await page.getByLabel("Event Name").fill("Storm damage");
  await choose(page, "Select workflow category *", "Site Down");
  const moments = ["Start Date", "End Date", "Time To Respond", "Time To Action"];
  for (const [place, label] of moments.entries()) {
    await page.getByLabel(label).fill(`1${place}/11/2026 8:00`);
    await page.keyboard.press(place % 2 ? "Tab" : "Enter");
  }
  await page.getByLabel("Description").fill("A mast came down");
  await press("Add Workflow");

  await press("Storm damage");
  await choose(page, "Status", "In Progress");
  await page.getByLabel("End Time").fill("11.11.");
  // Its calendar may lie over the button.
  await page.keyboard.press("Tab");
  await page.getByText("Enter Valid Data!").waitFor();
  expect(await page.getByLabel("End Time").inputValue()).toBe("11-11-2026 08:00");
  await press("Update");
  await page.getByText("Workflow updated successfully!").waitFor();
  await page.getByPlaceholder("Enter a comment").fill("The crane is ordered");
  await press("Comment");
  await page.getByRole("listitem").getByText("The crane is ordered").waitFor();
  await press("Back");
  await page.getByRole("row", { name: /Storm damage.*10 Nov 2026.*In Progress/ }).waitFor();
});

test("on a phone, Back closes an open calendar and leaves the form as it is", async () => {
  const page = await openAs("generic", "/workflow/compliance");
  const calendar = page.locator(".ant-picker-dropdown").filter({ visible: true });
  await pressOn(page)("Add Workflow");
  const address = page.url();
  await page.getByLabel("Event Name").fill("Storm damage");
  await page.getByLabel("Start Date").click();
  await calendar.waitFor();
  await page.goBack();
  await calendar.waitFor({ state: "hidden" });
  expect(await page.getByLabel("Event Name").inputValue()).toBe("Storm damage");
  expect(page.url()).toBe(address);
});

test("on a phone, a new workflow is seen from its top, and so is what it lacks", async () => {
  const page = await openAs("generic", "/workflow/compliance");
  const press = pressOn(page);
  const scrolled = () => page.evaluate(() => window.scrollY);
  await page.getByText("Flat readings").waitFor();
  await page.evaluate(() => window.scrollTo(0, document.body.scrollHeight));
  await press("Add Workflow");
  await page.getByLabel("Event Name").waitFor();
  expect(await scrolled()).toBe(0);
  await press("Add Workflow");
  await page.getByText("Please select a workflow category !").waitFor();
  await expect.poll(scrolled).toBeLessThan(100);
});
