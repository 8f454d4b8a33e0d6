import { readFile } from "node:fs/promises";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, loseAnswer, openApplication, openAs, signIn, useBrowser } from "./browser";
import { press } from "./steps";

useBrowser();

test("things come from the sample sheet into the list, where one is deactivated and deleted", async () => {
  const page = await openAs("plain", "/iot-platform/things", { viewport: desktop });
  await press(page, "Bulk Add");
  await press(page, "Excel");
  const [sample] = await Promise.all([
    page.waitForEvent("download"),
    press(page, "Download a sample excel file"),
  ]);
  const buffer = await readFile(await sample.path());
  await page.locator("input[type=file]").setInputFiles({ name: "things.xlsx", mimeType: "", buffer });
  await page.locator('.spreadsheet-picked[aria-busy="false"]').waitFor();
  await press(page, "Upload");
  await page.getByText("#Thing 2").waitFor();
  await press(page, "Add Things");

  await page.getByPlaceholder("Search Assets").fill("canteen dg");
  await page.getByText("1-1 of 1 items").first().waitFor();
  await page.getByRole("switch", { name: "Canteen DG is active" }).click();
  await loseAnswer(page, /deactivate/);
  await press(page, "Inactive");
  await page.getByText("This may have been saved").waitFor();
  await page.getByRole("switch", { name: "Canteen DG is active", checked: false }).waitFor();

  await page.getByRole("link", { name: /Canteen DG/ }).click();
  await page.locator("#thing_details_desktop").getByText("Oakfield Dairy").waitFor();
  await page.goBack();
  expect(await page.getByPlaceholder("Search Assets").inputValue()).toBe("canteen dg");

  await press(page, "Delete Canteen DG");
  await press(page, "Delete");
  await page.getByText("Thing deleted successfully").waitFor();
  await page.getByRole("link", { name: /Canteen DG/ }).waitFor({ state: "detached" });
});

test("on a phone a thing is marked as broken down, and isn't deleted while it has a device", async () => {
  const page = await openAs("rental", "/iot-platform/things");
  await page.locator(".row-card").first().click();
  await page.getByRole("button", { name: /Change the functional status/ }).click();
  await page.getByRole("menuitem", { name: "Breakdown" }).click();
  await page.getByRole("button", { name: "Ok" }).click();
  await page.locator(".facts").getByText("Breakdown").waitFor();

  await page
    .locator(".thing-details > header")
    .getByRole("button", { name: /^Delete/ })
    .click();
  await page.getByText("Please delink device to delete").waitFor();
});

test("the question about a functional status stays after a refusal, and can be answered again", async () => {
  const page = await openAs("rental", "/iot-platform/things", { viewport: desktop });
  const change = page.getByRole("button", { name: /Change the functional status/ });
  const row = page.getByRole("row").filter({ has: change }).first();
  await change.first().click();
  await page.getByRole("menuitem", { name: "Disposed" }).click();
  const refusal = { status: "failed", message: "The thing is in use" };
  await page.route(/functional-status/, (route) => route.fulfill({ json: refusal }), { times: 1 });
  await press(page, "Yes");
  await page.getByText(refusal.message).waitFor();
  await press(page, "Yes");
  await row.getByText("Disposed").waitFor();
  await page.getByRole("dialog").waitFor({ state: "detached" });
});

test("a subscription begins on the customer's day, and a date that was only tried is none", async () => {
  const address = "/kelvra-x/customers/3012/applications/16/things/30120001/thing-details";
  const page = await openAs("owner", address, { timezoneId: "Asia/Kolkata" });
  const date = page.getByLabel("Subscribed on");
  const choose = async (day: string) => {
    await page
      .locator(".facts")
      .getByRole("button", { name: /\d Change$/ })
      .click();
    const before = await date.inputValue();
    await date.click();
    await page.locator(".ant-picker-cell-in-view").getByText(day, { exact: true }).click();
    return before;
  };
  const stored = await choose("20");
  await press(page, "Close");
  expect(await choose("15")).toBe(stored);
  const [request] = await Promise.all([page.waitForRequest(/subscription-date/), press(page, "Save")]);
  const { subscription_start_time: at } = request.postDataJSON();
  const day = new Intl.DateTimeFormat("en-GB", { timeZone: "Asia/Dubai", day: "numeric" });
  expect(day.format(at * 1000)).toBe("15");
});

const withoutThingManagement = (page: Page) =>
  page.context().route("**/access*", async (route) => {
    const json = { ...(await (await route.fetch()).json()), features: ["UserManagement:UserManagement"] };
    await route.fulfill({ json });
  });

test.each([
  ["the list", "things"],
  ["quick add", "things/quick-add"],
  ["the editor", "customers/3004/applications/16/things/30040001/configuration/general"],
])("a partner without thing management is refused %s at its address", async (_, path) => {
  const page = await openApplication(`/iot-platform/${path}`);
  await withoutThingManagement(page);
  await signIn(page, "plain");
  await page.getByText("Access Denied").waitFor();
  expect(await page.locator("#thing_list").count()).toBe(0);
});

test("inside a customer, the debug view opens for a thing of any of its applications", async () => {
  const list = "/iot-platform/customer-management/3008/applications/4/things/list";
  const page = await openApplication(list, { viewport: desktop });
  await withoutThingManagement(page);
  const json = { status: "success", things: [] };
  await page.context().route(/applications\/16\/things\/list/, (route) => route.fulfill({ json }));
  await signIn(page, "partner");
  const [opened] = await Promise.all([
    page.waitForEvent("popup"),
    page.getByRole("link", { name: "Thing Debug" }).first().click(),
  ]);
  await opened.locator("#debug_drawer").getByText("Device Connected").waitFor();
});

test("who may only view finds nothing that changes a thing", async () => {
  const page = await openAs("viewer", "/iot-platform/things");
  await page.locator(".row-card", { hasText: "Rent" }).first().click();
  await page.locator(".facts").getByText("Functional Status").waitFor();
  expect(await page.locator(".facts button").count()).toBe(0);
  expect(await page.locator(".thing-details > header button").count()).toBe(1);
});
