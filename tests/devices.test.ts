import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";
import { choose } from "./steps";

useBrowser();

test("a partner adds a device, assigns it to a customer and takes it back", async () => {
  const page = await openAs("partner", "/iot-platform/devices/unassigned?search=5550123", {
    viewport: desktop,
  });
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const row = page.getByRole("row", { name: /KQ5550123/ });

  await button("Add Device").click();
  await choose(page, "Device type *", "Gateway 4G");
  await page.getByLabel("Device serial no *").fill("7110001");
  await button("Submit").click();
  // That serial is taken: the entries stay for another try.
  await page.locator(".alert-error").waitFor();
  expect(await page.getByLabel("Device serial no *").inputValue()).toBe("7110001");
  await page.getByLabel("Device serial no *").fill("KQ5550123");
  await button("Submit").click();

  await row.getByRole("checkbox").check();
  await button("Assign To Customer").click();
  await choose(page, "Customer *", "Millbrook Hospitals");
  await button("Assign").click();
  await page.getByText("Devices assigned successfully.").waitFor();
  await row.waitFor({ state: "detached" });

  await page.getByRole("tab", { name: "Assigned", exact: true }).click();
  await page.getByRole("columnheader", { name: "Customer Name" }).first().waitFor();
  await page.getByLabel("Search by QR").fill("kq5550123");
  await page.waitForURL(/\/assigned\?search=kq5550123$/);
  expect(await row.innerText()).toContain("Millbrook Hospitals");
  await row.getByRole("checkbox").check();
  await page.getByLabel("Search by QR").fill("another");
  await button("Un-assign").click();
  await page.getByText("KQ5550123 of Millbrook Hospitals").waitFor();
  await page.getByText("1 selected, 1 hidden by the filters").waitFor();
  await button("Ok").click();
  await page.getByText("Device/s unassigned successfully").waitFor();
  await page.getByLabel("Search by QR").fill("kq5550123");
  await page.getByText("No Devices Found!").waitFor();

  await page.getByRole("tab", { name: "Unassigned" }).click();
  await button("Add Device").waitFor();
  await page.getByLabel("Search by QR").fill("5550123");
  await row.waitFor();
});

test("who may only view finds nothing that writes, by button or by address", async () => {
  const page = await openAs("viewer", "/iot-platform/devices/unassigned/800110005/edit", {
    viewport: desktop,
  });
  await page.getByText("You are not authorised to edit devices.").waitFor();
  await page
    .getByRole("row", { name: /7110005/ })
    .getByRole("checkbox")
    .check();
  await page.getByText("1 Devices Selected").waitFor();
  const writing = /Add|Assign To|Update|Delete|Edit|SIM details|Submit/;
  expect(await page.getByRole("button", { name: writing, disabled: true }).count()).toBeGreaterThan(0);
  expect(await page.getByRole("button", { name: writing, disabled: false }).count()).toBe(0);
  expect(await page.getByRole("switch", { name: /is active/, disabled: false }).count()).toBe(0);
});
