import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, phone, useBrowser } from "./browser";
import { choose, press } from "./steps";

useBrowser();

const address = (page: Page) => page.evaluate(() => location.hash);

test.each([
  {
    what: "the sheet of a machine on the map",
    account: "generators",
    path: "/map-view",
    viewport: phone,
    filter: async (page: Page) => {
      await press(page, /Running/);
      await press(page, "List View");
    },
    open: (page: Page) => page.locator(".generator-row").first().getByRole("strong").click(),
    cover: ".map-picked",
  },
  {
    what: "a form beside a list",
    account: "owner",
    path: "/kelvra-x/hardware-production/production-inventory/products/",
    viewport: desktop,
    filter: (page: Page) => page.getByRole("tab", { name: "Circuits" }).click(),
    open: (page: Page) => page.getByRole("button", { name: "Add Circuit" }).click(),
    cover: ".form-drawer",
  },
  {
    what: "a question",
    account: "owner",
    path: "/kelvra-x/hardware-production/production-inventory/products/",
    viewport: desktop,
    filter: (page: Page) => page.getByRole("tab", { name: "Circuits" }).click(),
    open: (page: Page) => page.getByRole("button", { name: "Delete" }).first().click(),
    cover: ".ant-modal-confirm",
  },
])("Back closes $what, and then undoes what was chosen before", async (tried) => {
  const page = await openAs(tried.account, tried.path, { viewport: tried.viewport });
  const cover = page.locator(tried.cover).filter({ visible: true });
  await tried.filter(page);
  await expect.poll(() => address(page)).not.toBe(`#${tried.path}`);
  const filtered = await address(page);

  // Closed by its own button it leaves nothing for Back to do.
  for (const close of [
    () => page.goBack(),
    () =>
      cover
        .getByRole("button", { name: /^(Close|Cancel|No)$/ })
        .first()
        .click(),
  ]) {
    await tried.open(page);
    await cover.waitFor();
    await close();
    await cover.waitFor({ state: "detached" });
    expect(await address(page)).toBe(filtered);
  }
  await page.goBack();
  await expect.poll(() => address(page)).toBe(`#${tried.path}`);
  expect(await cover.count()).toBe(0);
});

test("Back waits for the save of a form that has an address, and never opens it again", async () => {
  const path = "/kelvra-x/user-management/users/view";
  const page = await openAs("owner", path, { viewport: desktop });
  const form = page.locator(".form-drawer");
  await press(page, "Roles");
  await press(page, "New Role");
  await page.getByLabel("Role Name").fill("Warden");
  await page.getByRole("tree").getByText("View", { exact: true }).click();
  let answer = () => {};
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/role/, async (route) => {
    if (route.request().method() !== "GET") await held;
    await route.continue();
  });
  await press(page, "Submit");
  for (const _ of [1, 2]) {
    await page.goBack();
    await expect.poll(() => address(page)).toMatch(/roles\/add$/);
    expect(await form.count()).toBe(1);
  }
  answer();
  await form.waitFor({ state: "detached" });

  await page.goBack();
  await expect.poll(() => address(page)).toBe(`#${path}`);
  expect(await form.count()).toBe(0);
});

test("Back leads on after a dialog has saved", async () => {
  const page = await openAs("owner", "/kelvra-x/dashboard", { viewport: desktop });
  await page.evaluate(() => (location.hash = "/kelvra-x/reports/data-availability-report"));
  await press(page, "Customize table");
  await press(page, "Apply");
  await page.getByText("saved successfully").waitFor();
  await page.getByRole("dialog").waitFor({ state: "hidden" });
  await page.goBack();
  await expect.poll(() => address(page)).toBe("#/kelvra-x/dashboard");
});

const products = "/kelvra-x/hardware-production/production-inventory/products/";

test("a search is still there on the way back to a list over which a form was closed before", async () => {
  const page = await openAs("owner", products, { viewport: desktop });
  await press(page, "Add Product");
  await press(page.locator(".form-drawer"), "Close");
  const search = page.getByPlaceholder("Search");
  await search.fill("gw-42");
  for (const leave of [() => page.goBack(), () => press(page.getByRole("dialog"), "Close")]) {
    await page.locator("tbody").getByRole("button").first().click();
    await page.waitForURL(/details/);
    await page.getByRole("dialog").waitFor();
    await leave();
    await expect.poll(() => address(page)).toBe(`#${products}?search=gw-42`);
    expect(await search.inputValue()).toBe("gw-42");
  }
});

test("after a reload Back still closes what is open, and finds the list behind it", async () => {
  const page = await openAs("generators", "/dashboard");
  await page.getByText("List View").click();
  await page.locator(".generator-row").first().getByRole("strong").click();
  await page.waitForURL(/thing_id/);
  await page.reload();
  await page.locator(".panel-card-state").waitFor();
  await page.goBack();
  await expect.poll(() => address(page)).toBe("#/dashboard/?type=all_things");

  const staff = await openAs("owner", "/kelvra-x/dashboard", { viewport: desktop });
  await staff.evaluate((path) => (location.hash = path), products);
  await staff.locator("tbody").getByRole("button").first().click();
  await staff.waitForURL(/details/);
  await staff.reload();
  await press(staff.getByRole("dialog"), "Close");
  await expect.poll(() => address(staff)).toBe(`#${products}`);
  await staff.goBack();
  await expect.poll(() => address(staff)).toBe("#/kelvra-x/dashboard");
});

test("on a phone Back closes an open list of choices, and not the form around it", async () => {
  const page = await openAs("generic", "/workflow/compliance");
  await press(page, "Add Workflow");
  const name = page.getByPlaceholder("Please enter an event name");
  await name.fill("Stack test");
  const list = page.locator(".ant-select-dropdown:visible");
  await page.getByRole("combobox").first().click();
  await list.waitFor();
  await page.goBack();
  await list.waitFor({ state: "hidden" });
  expect(await name.inputValue()).toBe("Stack test");
  await page.goBack();
  await expect.poll(() => address(page)).toBe("#/workflow/compliance");
});

test("on a phone Back closes a list of suggestions, and keeps what was typed", async () => {
  const page = await openAs("showroom", "/iot-platform/rental-orders");
  await press(page, "Add New Order");
  const mobile = page.getByLabel("Mobile Number");
  const list = page.locator(".ant-select-dropdown:visible");
  const type = async (digits: string) => {
    await mobile.pressSequentially(digits);
    await list.getByText("Rohan Pillai").waitFor();
  };
  await type("800");
  await page.goBack();
  await list.waitFor({ state: "hidden" });
  expect(await mobile.inputValue()).toBe("800");
  await type("0");
});

test("Back closes a document's large picture, and keeps what was ticked", async () => {
  const page = await openAs("storehub", "/iot-platform/rental-orders/142/doc-verification");
  const tick = page.getByRole("checkbox", { name: "Aadhaar" });
  await tick.uncheck();
  await page.getByRole("button", { name: "Aadhaar, front" }).click();
  const picture = page.locator(".ant-image-preview");
  await picture.waitFor();
  await page.goBack();
  await picture.waitFor({ state: "hidden" });
  expect(await tick.isChecked()).toBe(false);
});

test("on a phone Back closes the filters, and only then undoes what was chosen in them", async () => {
  const page = await openAs("owner", products);
  await press(page, "Filters");
  const sheet = page.getByRole("dialog");
  await choose(sheet, "Status", "Inactive");
  await expect.poll(() => address(page)).toContain("filter=");
  await page.goBack();
  await sheet.waitFor({ state: "detached" });
  expect(await address(page)).toContain("filter=");
  await page.goBack();
  await expect.poll(() => address(page)).toBe(`#${products}`);
});

test("on a phone Back closes what has unfolded, and only then leaves the page", async () => {
  const page = await openAs("generators", "/dashboard");
  await page.evaluate(() => (location.hash = "#/panel-view"));
  const unfolded = page.locator(":is(.ant-dropdown, .ant-select-dropdown, .ant-popover):visible");
  const closeByBack = async (button: Locator) => {
    await button.click();
    await unfolded.waitFor();
    await page.goBack();
    await unfolded.waitFor({ state: "detached" });
  };
  await closeByBack(page.getByRole("combobox", { name: "Filter" }));
  await closeByBack(page.getByRole("button", { name: /^Account of/ }));
  expect(await address(page)).toBe("#/panel-view");
  await page.evaluate(() => (location.hash = "#/alerts"));
  await closeByBack(page.getByRole("button", { name: "Filter by status" }));
  expect(await address(page)).toBe("#/alerts");
  await page.goBack();
  await expect.poll(() => address(page)).toBe("#/panel-view");
});

test("on a phone Back closes a vehicle's route, and then the vehicle", async () => {
  const page = await openAs("generic", "/map-view");
  await page.getByPlaceholder(/Search/).fill("truck");
  // Until the list is narrowed, something else is its first.
  await page.locator(".map-list strong", { hasText: "Truck" }).first().click();
  await press(page, "Route");
  const route = page.getByRole("button", { name: "Close the trip" });
  const vehicle = page.locator(".map-page.picked");
  await route.waitFor();
  await page.goBack();
  await route.waitFor({ state: "detached" });
  expect(await vehicle.count()).toBe(1);
  await page.goBack();
  await vehicle.waitFor({ state: "detached" });
});

test("on a phone Back closes a machine's card, also after a look at the machine's pages", async () => {
  const page = await openAs("generators", "/panel-view");
  await page.evaluate(() => (location.hash = "#/dashboard"));
  await page.getByText("List View").click();
  const row = page.locator(".generator-row").first();
  await row.getByRole("strong").click();
  await press(page, /^Real[- ]time/i);
  await page.waitForURL(/real-time/);
  await page.goBack();
  await page.waitForURL(/dashboard.*thing_id/);
  await page.locator(".panel-card-state").waitFor();
  await page.goBack();
  await row.waitFor();
  // Who is there already takes no step by it.
  await page.getByRole("navigation", { name: "Main pages" }).getByRole("link", { name: "Dashboard" }).click();
  await page.goBack();
  await page.waitForURL(/panel-view/);
});

test("a renter comes back from a run to the rental, the generator and the page of the list", async () => {
  const page = await openAs("renter", "/dg-monitoring/rental-summary", { viewport: desktop });
  const chosen = page.locator(".row-selected-sum");
  // The newest hasn't begun, and has no runs.
  await chosen.getByText("Rental 8").waitFor();
  await press(page, "Rental 7");
  await chosen.getByText("Rental 7").waitFor();
  await choose(page, "DG Run Details For", "Ajman City DG 1");
  const run = page.locator(".rental-run-link").first();
  const second = page.locator(".ant-pagination-item-2").last();
  await second.click();
  await second.and(page.locator(".ant-pagination-item-active")).waitFor();
  const name = await run.textContent();
  for (const leave of [() => page.goBack(), () => press(page, "Back")]) {
    await run.click();
    await page.waitForURL(/run-details/);
    await page.getByText("Violations").first().waitFor();
    await leave();
    await run.waitFor();
    expect(await run.textContent()).toBe(name);
  }
});

test("a partner leaves a report for the reports of the customer that was chosen over it", async () => {
  const page = await openAs("partner", "/iot-platform/dg-monitoring/reports", { viewport: desktop });
  await page.getByRole("link", { name: "Custom Report" }).click();
  await choose(page, "Customers", "Havenport Waterworks");
  await page.waitForURL(/custom-reports.*client_id=3013/);
  await press(page, "Back");
  await page.waitForURL(/\/reports\?.*client_id=3013/);
});

test.each([
  ["generators", "Detailed View", "/things"],
  ["partner", "Reports", "/iot-platform/things"],
  ["partner", "Firmwares", "/iot-platform/things"],
  ["partner", "Notifications", "/iot-platform/things"],
])("for %s a press on the open page's own entry, %s, is no step for Back", async (account, name, start) => {
  const page = await openAs(account, start, { viewport: desktop });
  const entry = page.getByRole("navigation", { name: "Pages" }).getByRole("link", { name, exact: true });
  const named = /\?\w+=\d|\/release-log$/;
  await entry.press("Enter");
  await expect.poll(() => address(page)).toMatch(named);
  await entry.press("Enter");
  await page.waitForTimeout(1000);
  await page.goBack();
  await expect.poll(() => address(page)).toBe(`#${start}`);
});

test("from what was chosen on the open page, a press on its own entry is a step", async () => {
  const page = await openAs("partner", "/iot-platform/things", { viewport: desktop });
  const entry = page.getByRole("navigation", { name: "Pages" }).getByRole("link", { name: "Audit" });
  await entry.press("Enter");
  await page.waitForURL(/selected-range/);
  const begun = await address(page);
  await choose(page, "Date range", "Last Month");
  await expect.poll(() => address(page)).not.toBe(begun);
  const chosen = await address(page);
  await entry.press("Enter");
  await expect.poll(() => address(page)).not.toBe(chosen);
  await page.goBack();
  await expect.poll(() => address(page)).toBe(chosen);
});
