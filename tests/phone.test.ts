import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { signIn, useBrowser } from "./browser";
import { save } from "./download";
import { openPhone } from "./phone";
import { choose, press } from "./steps";

useBrowser();

const stored = (page: Page, key: string) => page.evaluate((name) => localStorage.getItem(name), key);

/** The token runs out, and the cookie with it. What renews them is still good. */
const endSession = (page: Page) =>
  page.evaluate(() => {
    localStorage.setItem("Auth-Token", "void");
    // The client keeps the cookies under its own name.
    (
      globalThis as unknown as { cordova: { plugin: { http: { clearCookies(): void } } } }
    ).cordova.plugin.http.clearCookies();
  });

/** Only the user can renew it. */
async function endSignIn(page: Page) {
  await endSession(page);
  await page.evaluate(() => localStorage.setItem("Refresh-Token", "void"));
}

test.each(["android", "ios"] as const)("people sign in on %s and see their machines", async (platform) => {
  const { page } = await openPhone("generators", "/panel-view", { platform });
  await page.locator(".panel-card").first().waitFor();
  expect(await page.locator("body").getAttribute("class")).toContain(platform);
  expect(await page.evaluate(() => document.cookie)).not.toContain("PHPSESSID");
});

test.each(["refused", "silent"] as const)(
  "who gets no notifications (%s) signs in",
  async (notifications) => {
    const { page } = await openPhone("generators", "/panel-view", { platform: "ios", notifications });
    await page.locator(".panel-card").first().waitFor();
    expect(await stored(page, "mobileDeviceId")).toBeNull();
  },
);

test("a start without network costs nobody the sign-in", async () => {
  const { page, phone } = await openPhone("generators", "/panel-view");
  await page.locator(".panel-card").first().waitFor();
  phone.set({ network: "off" });
  await page.reload();
  await page.getByRole("button", { name: "Try again" }).waitFor();
  phone.set({ network: "on" });
  await page.locator(".panel-card").first().waitFor();
});

test("Android's Back closes what lies on top, also after a reload, and leaves no page", async () => {
  const { page, phone } = await openPhone("generators", "/map-view");
  const pressBack = () => phone.happen("backbutton");
  const sheet = page.locator(".map-picked");
  await press(page, "List View");
  await page.locator(".generator-row").first().getByRole("strong").click();
  await sheet.waitFor();
  pressBack();
  await sheet.waitFor({ state: "detached" });

  await page.evaluate(() => (location.hash = "/user-management/users/view"));
  await press(page, "Add User");
  const form = page.locator(".form-drawer");
  const choices = page.locator(".ant-select-dropdown:visible");
  await form.waitFor();
  await page.reload();
  await form.getByRole("combobox").first().click();
  await choices.waitFor();
  pressBack();
  await choices.waitFor({ state: "hidden" });
  expect(await form.count()).toBe(1);
  pressBack();
  await form.waitFor({ state: "detached" });
  pressBack();
  await page.waitForTimeout(200);
  expect(await page.evaluate(() => location.hash)).toBe("#/user-management/users/view");
});

test("a save that finds the sign-in expired is made all the same, once it is renewed", async () => {
  const { page } = await openPhone("mills", "/panel-view", { platform: "ios" });
  await page.getByRole("button", { name: /^Account of/ }).click();
  await page.getByRole("menuitem", { name: "Preferences" }).press("Enter");
  await choose(page, "Time Format :", "12 hours");
  await endSession(page);
  await press(page, "OK");
  await page.getByText("Preferences changed").waitFor();
  expect(await stored(page, "Auth-Token")).not.toBe("void");
});

test.each([
  ["generators", "Nina Roy"],
  ["generic", ""],
])("after the sign-in has run out over a form, %s finds in it: '%s'", async (next, entry) => {
  const { page, phone } = await openPhone("generators", "/user-management/users/view");
  await press(page, "Add User");
  const form = page.locator(".form-drawer");
  const name = form.getByLabel("Full Name");
  await name.fill("Nina Roy");
  await form.getByLabel("Email", { exact: true }).fill("nina@demo.kelvra.example");
  await choose(form, /Role/);
  await endSignIn(page);
  await press(form, "Submit");
  // The address, "Next" and "Forgot Password ?": nothing of the page can be reached.
  await expect.poll(() => page.locator("button:visible, input:visible, a:visible").count()).toBe(3);
  await signIn(page, next);
  await name.waitFor();
  expect(await name.inputValue()).toBe(entry);
  phone.happen("backbutton");
  await form.waitFor({ state: "detached" });
});

test("who signs in again finds the dialog that was open, and what was refused meanwhile", async () => {
  const { page, phone } = await openPhone("generators", "/detailed-view");
  const dialog = page.getByRole("dialog", { name: "DG Switch" });
  await page.getByLabel(/^DG Status: (Stopped|Running)/).click();
  await dialog.waitFor();
  await endSignIn(page);
  phone.set({ network: "off" });
  phone.set({ network: "on" });
  await page.getByLabel("Email or Mobile", { exact: true }).press("Escape");
  await signIn(page, "generators");
  await dialog.waitFor();

  await endSignIn(page);
  await page.evaluate(() => (location.hash = "/user-management/users/view"));
  await signIn(page, "generators");
  await page.getByText("Asha Menon").waitFor();
});

test("a device's settings load, and a changed one is saved", async () => {
  const { page } = await openPhone(
    "partner",
    "/iot-platform/devices/assigned/30010004/communication?type_id=11",
  );
  await page.getByLabel("Data Transmission Interval").fill("120");
  await press(page, "Save");
  await page.getByText("Configurations saved successfully!").waitFor();
  for (const [tab, shown] of [
    ["Calibration", "No Calibration settings"],
    ["Custom Command", "Sl No."],
  ]) {
    await page.getByRole("tab", { name: tab }).click();
    await page.getByText(shown!).first().waitFor();
  }
  await page.evaluate(
    () => (location.hash = "/iot-platform/devices/assigned/4030010003/configuration?type_id=12"),
  );
  await page.getByLabel("Device Name").waitFor();
});

test("an asset is added and configured, and its device synced", async () => {
  const { page } = await openPhone("plain", "/iot-platform/things/add");
  await choose(page, /^Customer Name/, "Eastgate Mills");
  await choose(page, /^Thing Type/, "DG Set");
  await page.getByLabel("Thing Name").fill("Boiler house set");
  await choose(page, /^Device/);
  await choose(page, /^System Templates/);
  await page.getByLabel("KVA *").fill("100");
  await page.getByLabel("Fuel Tank Capacity (L) *").fill("200");
  await choose(page, /^DG Type/);
  await press(page, "Add Asset");
  await page.getByText("Thing Added successfully").waitFor();
  await page.getByPlaceholder("Search Assets").fill("Boiler house");
  await page.getByText("Boiler house set").click();
  await page.getByLabel("Configure Thing").click();
  await page.getByLabel("Thing Name").fill("Boiler set");
  await press(page, "Configure Asset");
  await page.getByText("Thing Configured successfully").waitFor();
  expect(await page.getByText("not synced").count()).toBe(0);
});

test("compliance workflows are listed and open", async () => {
  const { page } = await openPhone("generic", "/workflow/compliance", { platform: "ios" });
  await press(page, "Feeder failure");
  await page.getByPlaceholder("Enter a comment").waitFor();
});

test("two reports of one name are both kept, and a phone without room says so", async () => {
  const { page, phone } = await openPhone("meterreadings", "/reports/dg-run-reports");
  const reports = () => [...phone.files].map(([path, content]) => [path, String(content)]);
  const whole = expect.stringContaining("Patancheru DG 1");
  const first = ["Download/Run Report.csv", whole];
  await save(page, "CSV");
  await expect.poll(reports).toEqual([first]);
  await save(page, "CSV");
  await expect.poll(reports).toEqual([first, ["Download/Run Report (1).csv", whole]]);
  phone.set({ storage: "full" });
  await save(page, "CSV");
  await page.getByText("Unable to download").waitFor();
  expect(phone.files.size).toBe(2);
});

test("an invoice is saved, which the platform gives only to who is signed in", async () => {
  const { page, phone } = await openPhone("partner", "/iot-platform/billing-management");
  await page.getByLabel("Download invoice").first().waitFor();
  await endSession(page);
  await page.getByLabel("Download invoice").first().click();
  await page.getByText("The invoice is downloaded").waitFor();
  const [[path, content]] = phone.files;
  expect(path).toMatch(/^Download\/INV-.*\.pdf$/);
  expect(String(content)).toMatch(/^%PDF/);
});

test("a page that opens in place has a way back to the list, as it was searched", async () => {
  const viewport = { width: 844, height: 390 };
  const { page } = await openPhone("partner", "/iot-platform/devices/assigned?search=KQ3006", { viewport });
  await page.getByRole("link", { name: "Configure Device" }).first().click();
  await page.getByRole("tab", { name: "Calibration" }).click();
  // The tab has renamed its address.
  await page.waitForURL(/calibration\/\?/);
  await page.getByRole("tab", { name: "Communication" }).click();
  await page.waitForURL(/communication/);
  await page.getByRole("link", { name: "Back" }).click();
  await page.waitForURL(/assigned\?search=KQ3006$/);
});
