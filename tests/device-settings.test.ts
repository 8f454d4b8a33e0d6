import { readFile } from "node:fs/promises";
import { expect, test } from "vitest";
import { desktop, loseAnswer, openAs, useBrowser } from "./browser";
import { choose, press } from "./steps";

useBrowser();

test("a changed setting is saved, and synced to the device", async () => {
  const page = await openAs("partner", "/iot-platform/devices/assigned/30010004/communication?type_id=11");
  const button = (name: string) => page.getByRole("button", { name, exact: true });

  await page.getByLabel("Data Transmission Interval").fill("120");
  await Promise.all([page.getByText("Configurations saved successfully!").waitFor(), button("Save").click()]);
  await button("Device not in sync").click();
  await Promise.all([button("Syncing...").waitFor(), button("Ok").click()]);
  await button("In Sync").waitFor();

  await page.reload();
  expect(await page.getByLabel("Data Transmission Interval").inputValue()).toBe("120");
  expect(await page.getByLabel("WiFi Password").inputValue()).toBe("demo-wifi");
});

test("an edit that was taken back undoes nothing that is saved elsewhere meanwhile", async () => {
  const address = "/iot-platform/devices/assigned/30010005/communication?type_id=11";
  const [page, other] = [await openAs("partner", address), await openAs("partner", address)];
  const interval = page.getByLabel("Data Transmission Interval");
  const save = (window: typeof page) =>
    Promise.all([
      window.getByText("Configurations saved successfully!").waitFor(),
      window.getByRole("button", { name: "Save", exact: true }).click(),
    ]);

  const before = await interval.inputValue();
  await interval.fill("61");
  await interval.fill(before);
  await other.getByLabel("Data Transmission Interval").fill("900");
  await save(other);
  await page.locator('input[value="900"]').waitFor();
  await page.getByLabel("DNS Server").fill("203.0.113.53");
  await save(page);
  expect(await other.getByLabel("Data Transmission Interval").inputValue()).toBe("900");
});

test.each([
  ["communication", "DNS Server", "203.0.113.53"],
  ["custom-command", "Packet", '{"restart":true}'],
])("another tab takes nothing away unasked that was typed in %s", async (tab, name, typed) => {
  const page = await openAs("partner", `/iot-platform/devices/assigned/30010004/${tab}?type_id=11`);
  const field = page.getByLabel(name, { exact: true });
  await field.fill(typed);
  await page.getByRole("tab", { name: "Calibration" }).click();
  await press(page, "Cancel");
  expect(await field.inputValue()).toBe(typed);
});

test("who may only view reads which device it is, and is offered nothing that changes it", async () => {
  const device = "/iot-platform/devices/assigned/30010004";
  const page = await openAs("viewer", `${device}/custom-command?type_id=11`);

  await page.getByRole("heading", { name: /^KQ30010004/ }).waitFor();
  await page.getByText("Gateway 4G").waitFor();
  for (const [tab, shown] of [
    ["Custom Command", "Sl No."],
    ["Calibration", "No Calibration settings"],
    ["Communication", "Subnet Mask"],
  ]) {
    await page.getByRole("tab", { name: tab }).click();
    await page.getByText(shown!).waitFor();
    expect(
      await page.locator(".device-tab :is(button, input, textarea):enabled:not([readonly]):visible").count(),
    ).toBe(0);
  }
});

test("saved details reach the list", async () => {
  const page = await openAs("partner", "/iot-platform/devices/assigned/4030010003/configuration?type_id=12", {
    viewport: desktop,
  });
  await page.getByLabel("Device Name").fill("Boiler house");
  await Promise.all([
    page.getByText("Details saved successfully!").waitFor(),
    page.getByRole("button", { name: "Save", exact: true }).click(),
  ]);
  await page.evaluate(`location.hash = "/iot-platform/devices/assigned?search=KQ30010003"`);
  await page.getByRole("row", { name: /KQ30010003.*Boiler house/ }).waitFor();
});

test.each([
  ["2.10.0", "is answered"],
  ["2.11.0", "gets no answer"],
])("the uploaded release %s stands in the log when its upload %s", async (version, end) => {
  const page = await openAs("owner", "/kelvra-x/firmware-management/", { viewport: desktop });
  const drawer = page.getByRole("dialog", { name: "Upload Firmware" });

  await page.getByRole("button", { name: "Upload", exact: true }).click();
  await drawer.getByRole("button", { name: "Submit" }).click();
  await drawer.getByText("Please select a file for upload!").waitFor();
  await drawer.getByLabel("Version *", { exact: true }).fill(version);
  await drawer.getByLabel("Features *").fill("Wakes up faster.");
  await drawer
    .locator("input[type=file]")
    .setInputFiles({ name: "main board.bin", mimeType: "", buffer: Buffer.from("bytes") });
  await choose(drawer, "Release Type *", "Minor");
  await choose(drawer, "Circuit Versions *", "2.0.1");
  await choose(drawer, "Product Models *", "2");
  if (end === "gets no answer") await loseAnswer(page, /firmwares\/add/);
  await drawer.getByRole("button", { name: "Submit" }).click();
  if (end === "gets no answer") {
    await drawer.getByText("This may have been saved").waitFor();
    await page.getByText(version).first().waitFor();
    await press(drawer, "Cancel");
  }

  await page.waitForURL(`**/firmware-management/1/${version}/release-log`);
  await page.locator("dd", { hasText: "Wakes up faster." }).waitFor();
  const [file] = await Promise.all([
    page.waitForEvent("download"),
    page.getByRole("link", { name: "Download" }).click(),
  ]);
  expect(file.suggestedFilename()).toMatch(/^main_board_\d+\.bin$/);
  expect(await readFile(await file.path(), "utf8")).toBe("bytes");
});
