/*
 * Walks one browser page through a whole journey: a partner creates a customer, gives it a device
 * and builds a generator on that device, then the customer's own administrator signs in and uses
 * it. The three helpers above the test must run in its order, as each looks up by name what the
 * one before has left behind. The second half depends on the first for the account as well as the
 * generator.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, signIn, useBrowser } from "../browser";
import { download } from "../download";
import { press } from "../steps";

useBrowser();

const [CUSTOMER, DEVICE, GENERATOR] = ["Wexford Foundry", "KQ7110003", "Foundry DG"];

/**
 * Without exact, a name also matches links that merely contain it, and a click on several matches
 * fails.
 */
const follow = (page: Page, name: string) => page.getByRole("link", { name, exact: true }).click();

async function choose(page: Page, select: string | RegExp, option: string) {
  const box = page.getByRole("combobox", { name: select });
  await box.fill(option);
  // Enter takes whichever option is active, so the active one must hold the wanted text first.
  // Pressed sooner, it could take an option from before the list was filtered.
  await page
    .locator(".ant-select-dropdown:visible .ant-select-item-option-active", { hasText: option })
    .waitFor();
  await box.press("Enter");
}

async function addCustomer(page: Page) {
  await follow(page, "Customers");
  await press(page, "New Customer");
  await page.getByLabel("Customer Name *").fill(CUSTOMER);
  await page.getByLabel("Full Name").fill("Wanda Ford");
  await page.getByLabel("Email", { exact: true }).fill("wanda@demo.kelvra.example");
  await press(page, "Continue");
  const applications = page.getByLabel("Select applications");
  await applications.click();
  // The list is still unfolding: a pointer could miss.
  await page.getByRole("tree").getByText("DG Monitoring").dispatchEvent("click");
  await applications.blur();
  await press(page, /^Advance/);
  await press(page, "Add Customer");
  await page.getByRole("dialog", { name: "Customer added successfully" }).getByText("Close").click();
}

async function assignDevice(page: Page) {
  await follow(page, "Devices");
  await page.getByRole("tab", { name: "Unassigned" }).click();
  // This button tells that the tab has opened, before a device is ticked in it.
  await page.getByRole("button", { name: "Bulk Add" }).waitFor();
  await page.getByLabel(`Select ${DEVICE}`).check();
  await press(page, "Assign To Customer");
  await choose(page, "Customer *", CUSTOMER);
  await press(page, "Assign");
  await page.getByText("Devices assigned successfully.").waitFor();
}

async function addGenerator(page: Page) {
  await follow(page, "Customers");
  await page.getByPlaceholder("Search by Customer Name").fill(CUSTOMER);
  // The count is part of the button's name: 0 before the generator is added, 1 when the search is
  // repeated at the end.
  await press(page, `0 Things of ${CUSTOMER}`);
  await press(page, "Add Thing");
  await choose(page, "Thing Type", "DG Set");
  await choose(page, "Thing template", "Standby");
  await choose(page, /^Device/, DEVICE);
  await page.getByLabel("Thing Name").fill(GENERATOR);
  await press(page, "Add Asset");
  await page.getByRole("link", { name: GENERATOR }).waitFor();
  await page.locator(".customer-title").getByRole("button", { name: "Close" }).click();
  // The search starts again only once the customer's panel has left the page.
  await page.locator(".customer-title").waitFor({ state: "detached" });
  await page.getByPlaceholder("Search by Customer Name").fill(CUSTOMER);
  await page.getByRole("button", { name: `1 Things of ${CUSTOMER}` }).waitFor();
}

test("a partner sets a customer up, whose administrator watches the generator, sets a rule and takes its report", async () => {
  const page = await openAs("partner", "/", { viewport: desktop });
  await addCustomer(page);
  await assignDevice(page);
  await addGenerator(page);
  await press(page, /^Account of/);
  await page.getByRole("menuitem", { name: "Logout" }).click();

  await signIn(page, "wanda");
  await follow(page, "Real Time");
  await page.waitForURL(/real-time.*thing_id/);
  await page.getByRole("heading", { name: GENERATOR }).waitFor();
  const dials = page.locator(".gauge-value");
  await dials.first().waitFor();
  // A snapshot to compare with: the poll below ends as soon as one dial differs from it, which
  // shows that values arrive without a reload.
  const values = await dials.allTextContents();
  await expect.poll(() => dials.allTextContents(), { timeout: 40_000 }).not.toEqual(values);

  await follow(page, "Alert Management");
  const limit = page.getByRole("textbox", { name: "of Low Fuel" });
  await limit.fill("40");
  // The wait is set up before the press, or a quick reply could slip by. Replies to GET are passed
  // over, so reading the rules does not count as saving them.
  await Promise.all([
    page.waitForResponse((reply) => reply.request().method() !== "GET" && /alert-rules/.test(reply.url())),
    press(page, "Save"),
  ]);

  await follow(page, "Reports");
  await follow(page, "Daily Report");
  await page.getByRole("heading", { name: "Detailed Data" }).waitFor();
  const file = await download(page, "CSV");
  // The chunks are joined before they are decoded, so a character split between two of them stays
  // whole.
  const text = String(Buffer.concat(await (await file.createReadStream()).toArray()));
  expect(text).toContain(GENERATOR);
  expect(text).toMatch(/"17 Nov 2026","\d\d:\d\d:\d\d"/);

  await follow(page, "Alert Management");
  // A locator is looked up anew at each use, so this reads the field as drawn after the visit to
  // the reports.
  expect(await limit.inputValue()).toBe("40");
}, 180_000);
