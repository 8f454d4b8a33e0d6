import { expect, test } from "vitest";
import { desktop, openAs, standing, useBrowser } from "./browser";
import { choose, press } from "./steps";

useBrowser();

test("an item is added, its stock never goes below 0, and the log tells of the adjustment", async () => {
  const page = await openAs("rental");
  await page.getByRole("link", { name: "More" }).click();
  await page.getByRole("main").getByText("Inventory").click();
  const act = async (action: string) => {
    await press(page, "Actions for Ramp");
    await page.getByRole("menuitem", { name: action }).click();
  };

  await press(page, "Add New Item");
  await page.getByLabel("Item Name *").fill("Ramp");
  await press(page, "Add Item");
  await page.getByText("Fill all mandatory fields (*)").waitFor();
  expect(await page.getByText("This field is mandatory").count()).toBe(2);
  await page.getByLabel("Unit *").click();
  await page.getByTitle("Count", { exact: true }).click();
  await page.getByLabel("Opening Stock *").fill("3");
  await press(page, "Add Item");

  await act("Adjust Stock");
  const amount = page.getByLabel("Adjust stock", { exact: true });
  await amount.fill("-4");
  await press(page, "Adjust Item");
  await page.getByRole("dialog").getByText("Enter valid adjustment value").waitFor();
  await amount.fill("-2");
  await press(page, "Subtract one");
  expect(await page.getByRole("button", { name: "Subtract one" }).isDisabled()).toBe(true);
  await press(page, "Adjust Item");
  await page.getByText("Stock in hand: 0 |").waitFor();

  await act("View Adjustment logs");
  await page.getByText("Item adjusted to -03 | Stock in hand after adjustment : 0 Count").waitFor();
});

test("a rental thing is added from its list, renamed and deactivated", async () => {
  const page = await openAs("rental", "/", { viewport: desktop });
  await page.waitForURL(/order-dashboard/);
  await page.evaluate(() => (location.hash = "/iot-platform/rental-assets"));

  await press(page, "Add Thing");
  await choose(page, "Application Name", "DG Monitoring");
  await page.getByRole("textbox", { name: "Thing Name", exact: true }).fill("Yard set");
  await choose(page, "Thing Type", "DG Set");
  await press(page, "Save");

  await page.getByRole("link", { name: "Configure Yard set" }).click();
  await page.getByRole("textbox", { name: "Thing Name", exact: true }).fill("Quay set");
  await press(page, "Configure");
  await page.getByText("Thing configured successfully").waitFor();
  await press(page, "Back");

  await page.getByRole("switch", { name: "Quay set is active" }).click();
  await press(page, "Inactive");
  await page.getByRole("switch", { name: "Quay set is active", checked: false }).waitFor();
});

test("at the foot of a phone's list its menu leaves every page size in reach", async () => {
  const page = await openAs("partner", "/iot-platform/rental-assets");
  await page.getByText("Showing 1-20 of").first().waitFor();
  await page.evaluate(() => window.scrollTo(0, document.body.scrollHeight));
  await page.getByLabel("Page Size").last().click();
  const sizes = page.locator(standing(".ant-select-dropdown"));
  // A press where it stands: a click of the browser's driver would first scroll it away from under the menu.
  const { x, y } = (await sizes.getByText("100 / page", { exact: true }).boundingBox())!;
  await page.mouse.click(x + 5, y + 5);
  await page.getByText("Showing 1-100 of").first().waitFor();
});
