import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { CustomerInfo } from "@/data/records";
import { customerOf } from "@demo/customers";
import { desktop, openAs, useBrowser } from "./browser";
import { choose, letGoAtOnce, press } from "./steps";

useBrowser();

const dot =
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==";
const logo = { name: "site.logo #1.png", mimeType: "image/png", buffer: Buffer.from(dot, "base64") };

/** What the next press sends to this address. */
async function sentBy(page: Page, button: string, address: RegExp) {
  const [request] = await Promise.all([page.waitForRequest(address), press(page, button)]);
  return request.postDataJSON();
}

test("the owner adds a customer, whose administrator then sees the ticked features and no others", async () => {
  const page = await openAs("owner", "/kelvra-x/customer-management/contacts/new", { viewport: desktop });
  await page.getByLabel("Customer Name *").fill("Wexford Foundry");
  await page.getByLabel("Customer Type *").click();
  // The list is still unfolding: a pointer could miss.
  await page.locator('.ant-select-item[title="End Customer"]').dispatchEvent("click");
  await page.getByLabel("Full Name").fill("Wanda Ford");
  await page.locator('.customer-file input[type="file"]').setInputFiles(logo);
  await page.getByText(logo.name).waitFor();
  expect(await page.getByRole("button", { name: "Continue" }).isDisabled()).toBe(true);
  await page.getByLabel("Email", { exact: true }).fill("wexford@demo.kelvra.example");
  await press(page, "Continue");
  await press(page, /^Enterprise/);
  const tick = (feature: string) => page.getByRole("tree").getByText(feature, { exact: true }).click();
  // Some of the reports are ticked: the first press ticks all of them, the second none.
  for (const feature of ["Panel View", "Reports", "Reports"]) await tick(feature);
  // What is changed while the logo hangs counts, too.
  await letGoAtOnce(page);
  await page.route(/files-storage/, async (route) => {
    await tick("Alert Management");
    await route.continue();
  });
  const { client_logo } = await sentBy(page, "Add Customer", /customers\/add/);
  await page.getByText("Customer added successfully").waitFor();
  expect(client_logo).toMatch(/image\/\d+\.png$/);
  expect(await (await page.request.get(client_logo)).body()).toEqual(logo.buffer);

  const own = await openAs("wexford", "/", { viewport: desktop });
  const menu = own.getByRole("menuitem");
  await menu.first().waitFor();
  expect(await menu.allInnerTexts()).toEqual([
    "Dashboard",
    "Map View",
    "Detailed View",
    "Real Time",
    "Thing Management",
    "User Management",
    "Notifications",
  ]);

  await press(page, "Add Thing Now");
  await page.waitForURL(/things\/add/);
  await page.goBack();
  await expect.poll(() => page.url()).not.toContain("contacts/new");
});

test("a new customer keeps nothing that was chosen for another partner, or for other types", async () => {
  const page = await openAs("owner", "/kelvra-x/customer-management/contacts/new", { viewport: desktop });
  const form = page.getByRole("dialog");
  await form.getByLabel("Customer Name *").fill("Wexford Mills");
  await choose(form, "Customer Type *", "End Customer");
  await press(page, "Continue");
  await press(page, /^Premium/);
  await press(page, "Previous");
  await choose(form, "Partner", "Northfield");
  await form.getByLabel("Territory").click();
  await page.locator(".ant-select-dropdown").getByText("Pune").click();
  await form.locator(".ant-select-selection-item-remove").click();
  await choose(form, "Customer Type *", "End Customer");
  await press(page, "Continue");
  expect(await sentBy(page, "Add Customer", /customers\/add/)).toMatchObject({
    vendor_id: 1,
    territory_id: 0,
    application_details: [{ application_id: 16, plan_id: 2 }],
  });
});

test("the account type that is chosen right after a partner stays when the partner's details come late", async () => {
  const page = await openAs("owner", "/kelvra-x/customer-management/contacts/new", { viewport: desktop });
  const form = page.getByRole("dialog");
  await form.getByLabel("Customer Name *").fill("Wexford Trials");
  await choose(form, "Customer Type *", "End Customer");
  await page.route(/customers\/\d+\/details/, async (route) => {
    await page.waitForTimeout(1500);
    await route.continue();
  });
  await choose(form, "Partner", "Northfield");
  await choose(form, "Account Type", "Sandbox");
  await press(page, "Continue");
  await form.getByLabel("Select applications *:").click();
  await page.locator(".ant-select-dropdown").getByText("DG Monitoring").click();
  expect(await sentBy(page, "Add Customer", /customers\/add/)).toMatchObject({ account_type: "sandbox" });
});

test("whoever goes back from an upload that hangs is still at the details, and no customer is added", async () => {
  const page = await openAs("owner", "/kelvra-x/customer-management/contacts/new", { viewport: desktop });
  const form = page.getByRole("dialog");
  await form.getByLabel("Customer Name *").fill("Wexford Works");
  await choose(form, "Customer Type *", "End Customer");
  await page.locator('.customer-file input[type="file"]').setInputFiles(logo);
  await press(page, "Continue");
  await press(page, /^Premium/);
  await letGoAtOnce(page);
  await page.route(/files-storage/, async (route) => {
    await press(page, "Previous");
    await form.getByLabel("Customer Name *").fill("Wex");
    await route.continue();
  });
  await press(page, "Add Customer");
  await page.locator('[aria-label="Continue"]:not(.ant-btn-loading)').click();
  await page.getByRole("button", { name: "Add Customer" }).waitFor();
});

test("one detail is changed on the way to the applications, without a network at first, and the rest stays", async () => {
  const page = await openAs("owner", "/kelvra-x/customer-management/3008/details/address/edit", {
    viewport: desktop,
  });
  await page.getByLabel("CPCB Code").fill("MH-0500");
  expect(await page.content()).not.toContain("central-demo");
  await press(page, "Next");
  await page.getByRole("checkbox", { name: "SMS" }).uncheck();
  // A colleague saves something else meanwhile.
  customerOf(3008)!.rating = 2;
  await page.context().setOffline(true);
  await press(page, "Save");
  await page.getByText("Nothing was saved.").waitFor();
  await page.context().setOffline(false);
  // Whoever goes back during the save would see what was stored before it.
  await page.route(/customers\/3008\/edit/, async (route) => {
    await page.goBack();
    await route.continue();
  });
  expect(await sentBy(page, "Save", /customers\/3008\/edit/)).toMatchObject({
    territory_id: 5,
    rating: 2,
    client_preferences: { cpcb_code: "MH-0500", cpcb_password: "central-demo" },
    application_details: [
      { application_id: 16, alert_delivery_media: ["email", "whatsapp", "mobile_app"] },
      { application_id: 1, alert_delivery_media: ["email", "sms", "whatsapp", "mobile_app"] },
      { application_id: 4 },
    ],
  });
  await page.getByText("Industry updated successfully").waitFor();
  const generators = page.locator(".customer-section", { hasText: "DG Monitoring" });
  await expect.poll(() => generators.innerText()).toMatch(/Add Ons\s+Whatsapp/);
});

test("a partner renames a customer that has no type, and a plan that only the owner can change", async () => {
  customerOf(3001)!.customer_type = [];
  const page = await openAs("partner", "/iot-platform/customer-management", { viewport: desktop });
  await page.route(/customers\/3001\/details/, async (route) => {
    const response = await route.fetch();
    const info: CustomerInfo = await response.json();
    const application_details = info.application_details!.map((one) => ({ ...one, plan_customizable: true }));
    await route.fulfill({ response, json: { ...info, application_details } });
  });
  const address = "/iot-platform/customer-management/3001/details/address/edit";
  await page.evaluate((path) => (location.hash = path), address);
  await page.getByLabel("Customer Name *").fill("Millbrook Trust");
  expect(await sentBy(page, "Save Changes", /customers\/3001\/edit/)).toMatchObject({
    customer_name: "Millbrook Trust",
    customer_type: [],
  });
  await page.getByText("Industry updated successfully").waitFor();
});

test("after a save whose answer was lost, the overview shows all of it", async () => {
  const page = await openAs("partner", "/iot-platform/customer-management/3008/details/view", {
    viewport: desktop,
  });
  const details = page.locator(".customer-section").first();
  await details.getByText("Mumbai", { exact: true }).waitFor();
  await press(page, "Edit Details");
  const name = page.getByLabel("Customer Name *");
  const stored = await name.inputValue();
  await page.locator('.customer-file input[type="file"]').first().setInputFiles(logo);
  await letGoAtOnce(page);
  await page.route(
    /files-storage/,
    async (route) => {
      await name.fill("");
      await route.continue();
    },
    { times: 1 },
  );
  await press(page, "Save Changes");
  await page.getByText("Please enter customer name").waitFor();
  await name.fill(stored);
  await page.getByLabel("Territory").click();
  await page.locator(".ant-select-dropdown").getByText("Pune").click();
  await page.route(/customers\/3008\/edit/, async (route) => {
    await route.fetch();
    await route.abort();
  });
  await press(page, "Save Changes");
  await page.getByText("This may have been saved").waitFor();
  await press(page.getByRole("dialog").last(), "Close");
  await details.getByText("Pune", { exact: true }).waitFor();
});

test("a partner adds the customers of the sample sheet on a phone", async () => {
  const page = await openAs("partner", "/iot-platform/customer-management/contacts/new?quick_add=true");
  await press(page, "Excel");
  const [sample] = await Promise.all([
    page.waitForEvent("download"),
    press(page, "Download a sample excel file"),
  ]);
  const buffer = Buffer.concat(await (await sample.createReadStream()).toArray());
  await page
    .locator('input[type="file"]')
    .setInputFiles({ name: sample.suggestedFilename(), mimeType: "", buffer });
  await page.locator('.spreadsheet-picked[aria-busy="false"]').waitFor();
  await press(page, "Upload");
  await page.getByLabel("Customer Name 2").fill("Aardvark Printworks");
  await press(page, "Add Customers");
  await page.getByText("Aardvark Printworks").waitFor();
  await page.getByText("Amberley Cold Stores").waitFor();
});

test("on a phone, the row that lacks a name comes into view from far below it", async () => {
  const page = await openAs("partner", "/iot-platform/customer-management/contacts/new?quick_add=true");
  await choose(page, "Application 1", "Pollution Monitoring");
  for (let row = 2; row <= 20; row++) await press(page, "Add New");
  await page.getByLabel("Customer Name 1", { exact: true }).waitFor({ state: "detached" });
  await press(page, "Add Customers");
  const rows = page.getByRole("list", { name: "Customers" });
  await rows.getByText("Please enter customer name in row number 1").waitFor();
});

test("a showroom adds a test driver once its own details are there, which say how customers are alerted", async () => {
  const page = await openAs("showroom", "/iot-platform/customer-management");
  const details = /customers\/2325\/details/;
  await page.route(details, (route) => route.fulfill({ json: { status: "failure" } }));
  await page.evaluate(() => (location.hash = "/iot-platform/customer-management/contacts/new"));
  await page.getByText("Could not fetch partner details !").waitFor();
  await page.unroute(details);
  await press(page, "Try again");
  await page.getByLabel("Customer Name *").fill("Tess Driver");
  expect(await page.getByRole("button", { name: "Continue" }).isDisabled()).toBe(true);
  await page.getByLabel("Customer Mobile Number *").pressSequentially("9876543210");
  await press(page, "Continue");
  expect(await sentBy(page, "Add Customer", /customers\/add/)).toMatchObject({ mobile_no: "+919876543210" });
  await page.getByText("Customer added successfully").waitFor();
});
