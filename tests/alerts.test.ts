import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, standing, useBrowser } from "./browser";
import { press } from "./steps";

useBrowser();

const field = (page: Page, label: string) => page.getByLabel(label, { exact: true });

test("a station's new danger limit moves the line in its chart", async () => {
  const page = await openAs("pellmora", "/alerts?thingId=30100001");
  const limit = field(page, "Threshold (µg/m³) of PM2.5 Danger");
  await limit.fill("60");
  await press(page, "Save");
  await page.getByText("Enter Valid Data!").waitFor();
  const warning = field(page, "Threshold (µg/m³) of PM2.5 Warning");
  await warning.fill("95");
  await limit.fill("98");
  await page.getByRole("button", { name: "Save" }).first().click();
  await page.getByText("Alert rules updated successfully.").waitFor();
  expect(await warning.inputValue()).toBe("95");

  await page.evaluate(() => (location.hash = "/detailed-view?thing_id=30100001"));
  await page.getByRole("combobox", { name: "Select Parameter" }).click();
  await page.locator(".ant-select-item-option", { hasText: "PM2.5" }).click();
  await page.locator(".highcharts-plot-line-label", { hasText: "98" }).first().waitFor();
});

test("a maintenance step is built with a pre-alert, switched off in bulk and deleted", async () => {
  const page = await openAs("generators", "/alerts?thingId=30010003", { viewport: desktop });
  await press(page, "Add new maintenance rule");
  await field(page, "Maintenance name").fill("Oil change");
  await field(page, "At Hours, Oil change").fill("300");
  await press(page, "Add new pre alert");
  await press(page, "Save");
  await page.getByText("Runhour can't be empty !").waitFor();
  await field(page, "At Hours, Pre Alert 1 of Oil change").fill("280");
  // The rules are looked at anew, and what was typed stays.
  await page.route(/alert-rules\/add/, (route) => route.abort(), { times: 1 });
  const sent = page.waitForRequest(/alert-rules\/add/);
  const looked = sent.then(() => page.waitForResponse(/alert-rules\/list/));
  await press(page, "Save");
  await page.getByText("This may have been saved").waitFor();
  await looked;
  await press(page, "Save");

  const step = page.getByRole("switch", { name: "Oil change" });
  await step.waitFor();
  await field(page, "Select Oil change").check();
  const asked = page.waitForRequest(/alert-rules\/status/);
  await press(page, "Make Inactive");
  expect((await asked).postDataJSON().alert_rules).toHaveLength(2);
  await expect.poll(() => step.isChecked()).toBe(false);

  await page.reload();
  expect(await field(page, "At Hours, Pre Alert 1 of Oil change").inputValue()).toBe("280");
  await press(page, "Delete Oil change");
  await press(page, "Delete");
  await step.waitFor({ state: "detached" });
});

test("a typed threshold outlives a search, and another thing is not shown unasked", async () => {
  const page = await openAs("generators", "/alerts");
  const limit = field(page, "Fuel Level < (%) of Low Fuel");
  await limit.fill("40");
  await limit.press("Enter");
  await page.getByRole("button", { name: "Save" }).waitFor({ state: "detached" });
  await limit.fill("41");
  await page.getByPlaceholder("Search Rule Templates").fill("battery");
  await page.getByText("Machine Started").waitFor({ state: "detached" });
  await page.getByPlaceholder("Search Rule Templates").fill("");
  await page.getByRole("combobox", { name: "Things" }).click();
  await page.locator(".ant-select-item-option").nth(1).click();
  await press(page, "Cancel");
  expect(await limit.inputValue()).toBe("41");
});

test("the days of all steps are taken out, and a limit that was typed above waits for its own save", async () => {
  const page = await openAs("generators", "/alerts?thingId=30010002");
  const limit = field(page, "Fuel Level < (%) of Low Fuel");
  await limit.fill("41");
  const days = page.getByLabel(/^Days from commission/);
  await days.first().waitFor();
  for (const one of await days.all()) await one.fill("");
  const save = page.getByRole("button", { name: "Save" });
  await save.last().click();
  await page.getByText("Alert rules updated successfully.").waitFor();
  await expect.poll(() => save.count()).toBe(1);
  expect(await limit.inputValue()).toBe("41");
  await save.click();
  await save.waitFor({ state: "detached" });
  await page.reload();
  expect(await limit.inputValue()).toBe("41");
});

test("a channel is switched for one user, and stays off for the next", async () => {
  const page = await openAs("generators", "/alerts?section=user");
  const whatsapp = page.getByRole("switch", { name: "Whatsapp for Low Fuel" });
  const choose = async (name: string) => {
    await page.getByRole("combobox", { name: "Users" }).click();
    const loaded = page.waitForResponse(/users\/\d+\/things\/\d+\/alert-rules\/list/);
    await page.locator(".ant-select-item-option", { hasText: name }).click();
    await loaded;
  };
  await whatsapp.click();
  await expect.poll(() => whatsapp.isChecked()).toBe(true);
  await choose("Gina Marsh");
  expect(await whatsapp.isChecked()).toBe(false);
  await choose("Asha Menon");
  expect(await whatsapp.isChecked()).toBe(true);

  // Also for a thing that the user no longer sees: its alerts can be switched off.
  const loaded = page.waitForResponse(/users\/3001003\/things\/30010007\/alert-rules\/list/);
  await page.evaluate(() => (location.hash = "/alerts?section=user&userId=3001003&thingId=30010007"));
  await loaded;
  await whatsapp.waitFor();
});

test("a partner is told what happened even when its customers can't be loaded", async () => {
  const page = await openAs("partner", "/iot-platform/more");
  await page.route(/customers\/list/, (route) => route.abort());
  await page.evaluate(() => (location.hash = "/iot-platform/user-notifications"));
  await page.getByText("The customers could not be loaded.").waitFor();
  await page.locator(".notification-entry").first().waitFor();
});

test("notifications are paged, filtered, and narrowed to picked days", async () => {
  const page = await openAs("generators", "/user-notifications", { viewport: desktop });
  const showing = page.getByText(/^Showing \d/).first();
  const total = (await showing.textContent())!.split(" of ")[1];
  await page.getByLabel("Next Page").first().click();
  await page.getByText(`Showing 31-60 of ${total}`).first().waitFor();

  await page.getByRole("combobox", { name: "All Categories" }).click();
  await page.getByTitle("Maintenance", { exact: true }).last().click();
  await page.getByText("Service due after").first().waitFor();
  expect(await showing.textContent()).toMatch(/^Showing 1-/);

  await page.getByLabel("Date range").click();
  await page.getByTitle("Custom").click();
  const calendar = page.locator(standing(".ant-picker-dropdown"));
  await calendar.getByTitle("2026-10-05").first().click();
  await calendar.getByTitle("2026-10-20").first().click();
  const asked = page.waitForRequest(/events\/list.*page_no=1/);
  await press(page, "Ok");
  const from = new URL((await asked).url()).searchParams.get("generated_after");
  expect(Number(from)).toBe(Date.parse("2026-10-05T00:00+05:30") / 1000);
});
