import type { Route } from "playwright-core";
import { expect, test } from "vitest";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { desktop, holdRequests, openApplication, openAs, useBrowser } from "./browser";
import { choose, press } from "./steps";

useBrowser();

test("the owner lands on the dashboard, then merges, deactivates and deletes customers", async () => {
  const page = await openAs("owner", "/", { viewport: desktop });
  await page.waitForURL(/kelvra-x\/dashboard/);
  await choose(page, "Filter by Customers", "Corner Bakery");
  await page.getByRole("button", { name: /DG 1/ }).hover();
  await page.getByText("Customer Name: Corner Bakery").waitFor();
  const opened = page.context().waitForEvent("page");
  await page.getByText("Go to Customers Portal").click();
  await (await opened).getByText("This is the platform of Kelvra, not that of the customer").waitFor();
  // Macs and Windows have a whole Chrome, which draws a page behind another only once a second.
  await page.bringToFront();

  await page.evaluate(() => (location.hash = "/kelvra-x/customer-management"));
  const search = page.getByPlaceholder("Search by Customer Name");
  await search.fill("Thornbury");
  await page.getByLabel("Select Thornbury Printers").check();
  expect(await page.getByLabel("Select Corvane").isDisabled()).toBe(true);
  await search.fill("Upton");
  await page.getByLabel("Select Upton Nurseries").check();
  await press(page, "Merge Customers");
  await choose(page, "Primary customer", "Upton");
  await press(page, "Merge");
  await page.getByText("Customer merge successful!").waitFor();

  for (const [action, done] of [
    ["Deactivate", page.getByRole("row", { name: /Upton Nurseries Inactive/ })],
    ["Delete", page.getByText("Customer deleted successfully")],
  ] as const) {
    await press(page, "Actions for Upton Nurseries");
    await page.getByRole("menuitem", { name: action }).click();
    await press(page, "Ok");
    await done.waitFor();
  }
  await page.getByRole("row", { name: /Upton/ }).waitFor({ state: "detached" });
  await page.evaluate(() => (location.hash = "/kelvra-x/customer-management/3070/details/view"));
  await page.getByText("This customer could not be found.").waitFor();
});

test("partners are listed alone, also where they were chosen while all customers were on their way", async () => {
  const page = await openAs("owner", "/kelvra-x/dashboard", { viewport: desktop });
  await page.route(/customers\/list/, async (route) => {
    await page.waitForTimeout(1500);
    await route.continue();
  });
  await page.evaluate(() => (location.hash = "/kelvra-x/customer-management"));
  await page.getByRole("tab", { name: "Partners Only" }).click();
  await page.getByLabel("Select Ashgrove Engineering").waitFor();
  expect(await page.getByLabel("Select Alder Court Flats").count()).toBe(0);
});

test("a partner adds a thing in a customer's tab, and every tab is still there after a reload", async () => {
  const page = await openAs("partner", "/iot-platform/customer-management?search=Haven", {
    viewport: desktop,
  });
  await page.getByRole("button", { name: /Things of Havenport/ }).click();
  const drawer = page.locator("#customer_view_form");
  await drawer.getByRole("button", { name: "Quick Add" }).click();
  await choose(page, "Thing Type", "DG Set");
  await page.getByLabel("Engine serial No.").fill("E77");
  await press(page, "Save");
  await page.getByRole("dialog").getByText("Please Select Thing Template").waitFor();
  await choose(page, "Thing template *", "Standby");
  await choose(page, "Add devices");
  // The device is handed over before the thing is refused; the second try must not do that again.
  await page.route(/things\/add/, (route) => route.abort(), { times: 1 });
  await press(page, "Save");
  await page.getByText("This may have been saved").waitFor();
  await press(page, "Save");
  await drawer.getByText("ESN-E77").waitFor();

  for (const [tab, text] of [
    ["Devices", "ESN-E77"],
    ["Users", "Wim Tolle"],
    ["Alerts", "User Settings"],
  ]) {
    await drawer.getByRole("tab", { name: tab, exact: true }).click();
    await drawer.getByText(text).first().waitFor();
    await page.reload();
    await drawer.getByText(text).first().waitFor();
  }
});

test("an alert limit that is typed in a customer's drawer makes room for nothing else unasked", async () => {
  const page = await openAs("partner", "/iot-platform/customer-management/3001/alerts", {
    viewport: desktop,
  });
  const limit = page.getByLabel("of Low Battery Voltage");
  await limit.fill("11");
  const openTab = (name: string) => page.getByRole("tab", { name, exact: true }).click();
  await openTab("Alerts");
  const ways = [
    () => openTab("Users"),
    () => press(page, "Close"),
    async () => {
      await press(page, "Customer list");
      await page.locator(".customer-float-list").getByText("Havenport").click();
    },
  ];
  for (const leave of ways) {
    await leave();
    await press(page, "Cancel");
    expect(await limit.inputValue()).toBe("11");
  }
  // Once it is on its way to be saved, nothing is lost.
  const go = await holdRequests(page, /alert-rules\/\d+\/edit/);
  await press(page, "Save");
  await openTab("Users");
  await limit.waitFor({ state: "detached" });
  const saved = page.waitForResponse(/alert-rules\/\d+\/edit/);
  go();
  await saved;
  await openTab("Alerts");
  expect(await limit.inputValue()).toBe("11");
});

test("who may only view is offered no change, and is refused at its address", async () => {
  const page = await openAs("viewer", "/iot-platform/customer-management");
  await page.getByRole("button", { name: "Brightwater Stores", exact: true }).click();
  await page.getByText("Preferred time zone").waitFor();
  expect(await page.getByRole("button", { name: /Edit|Delete|Actions for/ }).count()).toBe(0);
  const customers = "customer-management";
  for (const path of [
    `${customers}/1381/applications/edit`,
    `${customers}/contacts/new`,
    "billing-management",
  ]) {
    await page.evaluate((to) => (location.hash = to), `/iot-platform/${path}`);
    await page.getByText("Access Denied").waitFor();
    await page.goBack();
    await page.getByText("Preferred time zone").waitFor();
  }
});

test("a deletion that is answered late leaves the edit of another customer as it is", async () => {
  const page = await openAs("owner", "/kelvra-x/customer-management", { viewport: desktop });
  const held = new Promise<Route>((resolve) => void page.route(/customers\/\d+\/delete/, resolve));
  await page.clock.install();
  await press(page, "Actions for Corner Bakery");
  await page.getByRole("menuitem", { name: "Delete" }).click();
  await press(page, "Ok");
  const deletion = await held;
  await page.clock.fastForward(PATIENCE);
  await press(page, "Cancel");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await page.evaluate(() => (location.hash = "/kelvra-x/customer-management/3008/details/address/edit"));
  const name = page.getByLabel("Customer Name *");
  // The dialog takes the focus when it has opened.
  await name.click();
  await name.fill("Meridian Group");
  const renewed = page.waitForResponse(/customers\/list/);
  await deletion.fulfill({ json: { status: "success" } });
  await (await renewed).finished();
  await page.getByText("Customer deleted successfully").waitFor();
  expect(await name.inputValue()).toBe("Meridian Group");
});

test("the impact page shows without a sign-in", async () => {
  const page = await openApplication("/impact-dashboard");
  await page.getByText("Connected Machines").waitFor();
  await page.locator("circle").first().hover();
  await page
    .getByRole("status")
    .getByText(/^IN: \d+$/)
    .waitFor();
  expect(await page.evaluate(() => document.documentElement.scrollWidth <= innerWidth)).toBe(true);
});
