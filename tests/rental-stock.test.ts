import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

test("an item is added, its stock never goes below 0, and the log tells of the adjustment", async () => {
  const page = await openAs("rental");
  await page.getByRole("link", { name: "More" }).click();
  await page.getByRole("main").getByText("Inventory").click();
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  const act = async (action: string) => {
    await press("Actions for Ramp");
    await page.getByRole("menuitem", { name: action }).click();
  };

  await press("Add New Item");
  await page.getByLabel("Item Name *").fill("Ramp");
  await page.getByLabel("Unit *").click();
  await page.getByTitle("Count", { exact: true }).click();
  await page.getByLabel("Opening Stock *").fill("3");
  await press("Add Item");

  await act("Adjust Stock");
  const amount = page.getByLabel("Adjust stock", { exact: true });
  await amount.fill("-4");
  await press("Adjust Item");
  await page.getByText("Enter valid adjustment value").waitFor();
  await amount.fill("-2");
  await press("Subtract one");
  expect(await page.getByRole("button", { name: "Subtract one" }).isDisabled()).toBe(true);
  await press("Adjust Item");
  await page.getByText("Stock in hand: 0 |").waitFor();

  await act("View Adjustment logs");
  await page.getByText("Item adjusted to -03 | Stock in hand after adjustment : 0 Count").waitFor();
});

test("a rental thing is added from its list, renamed and deactivated", async () => {
  const page = await openAs("rental", "/", { viewport: desktop });
  await page.waitForURL(/order-dashboard/);
  await page.evaluate(() => (location.hash = "/iot-platform/rental-assets"));
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  const choose = async (label: string, option: string) => {
    await page.getByLabel(label).click();
    await page.getByTitle(option, { exact: true }).click();
  };

  await press("Add Thing");
  await choose("Application Name", "DG Monitoring");
  await page.getByRole("textbox", { name: "Thing Name", exact: true }).fill("Yard set");
  await choose("Thing Type", "DG Set");
  await press("Save");

  await page.getByRole("link", { name: "Configure Yard set" }).click();
  await page.getByRole("textbox", { name: "Thing Name", exact: true }).fill("Quay set");
  await press("Configure");
  await page.getByText("Thing configured successfully").waitFor();
  await press("Back");

  await page.getByRole("switch", { name: "Quay set is active" }).click();
  await press("Inactive");
  await page.getByRole("switch", { name: "Quay set is active", checked: false }).waitFor();
});
