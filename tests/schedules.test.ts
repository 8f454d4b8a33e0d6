import { expect, test } from "vitest";
import { desktop, openAs, standing, useBrowser } from "./browser";

useBrowser();

test("a partner schedules a customer's report, edits, pauses and deletes it", async () => {
  const page = await openAs("partner", "/iot-platform/reports?client_id=1381", { viewport: desktop });
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const row = page.getByRole("listitem").filter({ hasText: "Stores" });
  const choose = async (action: string) => {
    await row.getByRole("button").click();
    await page.getByRole("menuitem", { name: action }).click();
  };
  const drawer = page.getByRole("dialog", { name: /Schedule Your Report/ });

  await page.getByRole("region", { name: "DG Set" }).getByRole("link", { name: "Daily Report" }).click();
  await button("Schedule").click();
  await drawer.getByLabel("Report Name*").fill("Stores");
  await drawer.getByRole("button", { name: "Schedule" }).click();
  await drawer.getByText("Please enter user").waitFor();
  await drawer.getByLabel("Users*").fill("asha");
  await page.locator(".ant-select-item-option-active", { hasText: "Asha Menon" }).waitFor();
  await page.keyboard.press("Enter");
  await drawer.locator(".ant-select-selection-item", { hasText: "Asha Menon" }).waitFor();
  await drawer.getByLabel("Report Name*").click();
  await drawer.getByLabel("Start Date & Time *").click();
  // Only once the calendar is at rest: for a moving target the driver scrolls the page behind the
  // drawer, and the calendar jumps back to its field between press and release.
  await page.locator(`${standing(".ant-picker-dropdown")} .ant-picker-cell-today`).click();
  await button("OK").click();
  await drawer.getByText("Please enter date & time").waitFor({ state: "detached" });
  await page.route(/scheduled-reports/, (route) => route.abort());
  await drawer.getByRole("button", { name: "Schedule" }).click();
  await drawer.getByText("This may have been saved").waitFor();
  expect(await drawer.getByLabel("Report Name*").inputValue()).toBe("Stores");
  await page.unroute(/scheduled-reports/);
  await Promise.all([
    page.getByText("Report scheduled successfully!").waitFor(),
    drawer.getByRole("button", { name: "Schedule" }).click(),
  ]);

  await page.getByRole("button", { name: "Back" }).click();
  await row.getByText(/Monthly \/ 17 Nov/).waitFor();
  expect(page.url()).toContain("client_id=1381");

  await page.getByRole("link", { name: "DG Status Report" }).click();
  await page.getByRole("button", { name: "Back" }).click();
  await page.waitForURL(/client_id=1381/);

  await choose("Edit");
  await drawer.getByText("Weekly").click();
  const sent = page.waitForRequest(/scheduled-reports\/\d+\/edit/);
  await button("Update").click();
  expect((await sent).postDataJSON()).toMatchObject({ things_client_id: 1381, frequency: "7" });
  await row.getByText(/Weekly/).waitFor();

  await choose("Pause");
  const paused = page.waitForRequest(/scheduled-reports\/\d+\/edit/);
  await button("Yes").click();
  expect((await paused).postDataJSON()).toEqual({ status: 2 });
  await row.getByText("Paused").waitFor();

  await page.reload();
  await row.getByText("Paused").waitFor();
  await row.getByText(/Weekly/).waitFor();

  await choose("Delete");
  await page.route(/scheduled-reports\/\d+/, (route) => route.fulfill({ json: { status: "403" } }), {
    times: 1,
  });
  await button("Yes").click();
  await page.getByText("Error deleting the report").waitFor();
  // The question is asked again.
  await button("Yes").last().click();
  await row.waitFor({ state: "detached" });
  await page.getByText("Millbrook billing").waitFor();
  expect(await row.count()).toBe(0);
}, 180_000);
