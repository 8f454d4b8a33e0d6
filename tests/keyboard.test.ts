/*
 * Fills in two forms by keyboard and compares the request that leaves the page with what was
 * typed, then checks that the two halves of a wide table scroll together. The helpers build on
 * goTo, which moves focus by Tab: type and open start with it, and typeChoice starts with open.
 * Fields must therefore be named in the order in which Tab reaches them.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, standing, useBrowser } from "./browser";

useBrowser();

/** Fills in a form as people at a desk do: type, Tab, type. */
function atKeyboard(page: Page) {
  const { keyboard } = page;
  const form = page.getByRole("dialog");

  /** Stops at the field with the label, on the way on from the one before. */
  const goTo = async (label: string) => {
    const field = form.getByLabel(label, { exact: true });
    // Each round presses Tab once and then looks where the focus is, so fields in between are
    // skipped. At least one Tab is pressed, so naming the field that already has the focus moves
    // off it.
    await expect
      .poll(
        async () => {
          await keyboard.press("Tab");
          return field.evaluate((element) => element === document.activeElement);
        },
        { message: label },
      )
      .toBe(true);
  };

  const press = async (...keys: string[]) => {
    for (const key of keys) await keyboard.press(key);
  };

  const type = async (label: string, text: string) => {
    await goTo(label);
    await keyboard.type(text);
  };

  /** Opens the list under the pointer, which must not choose. */
  const open = async (label: string) => {
    await goTo(label);
    // That of the field before closes once it is left.
    await expect.poll(() => page.locator(".ant-select-dropdown:visible").count()).toBe(0);
    // Enter opens the list here; it chooses only when pressed again.
    await keyboard.press("Enter");
    const options = page.locator(`${standing(".ant-select-dropdown")} .ant-select-item-option`);
    await options.first().hover();
    return options;
  };

  const typeChoice = async (label: string, text: string) => {
    const options = await open(label);
    await keyboard.type(text);
    // Waits until a single option is left and presses no Enter: the Tab to the next field has to
    // take it. "Operator" must thus arrive as role 4.
    await expect.poll(() => options.count()).toBe(1);
  };

  const send = async (button: string, path: RegExp) => {
    // The wait starts before the key is pressed, so a request sent at once is still caught.
    const [request] = await Promise.all([
      page.waitForRequest(path),
      form.getByRole("button", { name: button }).press("Enter"),
    ]);
    return request.postDataJSON() as Record<string, unknown>;
  };
  return { press, goTo, type, open, typeChoice, send };
}

test("an order that is entered by keyboard alone is sent as it is shown", async () => {
  const page = await openAs("partner", "/iot-platform/rental-orders", { viewport: desktop });
  await page.getByRole("button", { name: "Add New Order" }).press("Enter");
  const { press, goTo, type, open, typeChoice, send } = atKeyboard(page);
  await type("Order ID", "K-1");
  await typeChoice("Customer *", "Millbrook");
  await goTo("Close order");
  // One step right and one back ends on the option it started from, so "closed" is expected.
  await press("ArrowRight", "ArrowLeft");
  // The two dates are typed in different styles. The start counts from 00:00:00 and the end up to
  // 23:59:59, both at +05:30 and sent in seconds.
  await type("Start Date *", "19-11-2026");
  // The very next stop: on a button that clears the start, the first blank would press it.
  await press("Tab");
  await page.keyboard.type("2 Dec 2026");
  await open("Add Things *");
  // The list stays open after the first choice, so the second pair of keys adds another thing.
  await press("ArrowDown", "Enter", "ArrowDown", "Enter");
  await open("Item 1");
  // No Enter here either: moving on to the quantity must keep the option the arrow reached.
  await press("ArrowDown");
  // Grouping commas must not reach the request: "1,200" is sent as 1200, and the price "1,999" as
  // 1999.
  await type("Quantity 1", "1,200");
  await open("Billing Cycle *");
  await press("ArrowDown");
  await goTo("Fixed");
  await press("Space");
  await type("Price/week", "1,999");
  expect(await send("Add New Order", /clients\/3001\/rental-orders\/add/)).toMatchObject({
    custom_order_id: "K-1",
    order_type: "closed",
    start_date: Date.parse("2026-11-19T00:00:00+05:30") / 1000,
    end_date: Date.parse("2026-12-02T23:59:59+05:30") / 1000,
    things: [30010019, 30010022],
    inventory_items: [{ id: 2, quantity: 1200 }],
    billing_cycle: "weekly",
    billing_structure: { fixed: 1999 },
  });
});

test("a user who is entered by keyboard alone gets the number, the role and the things that are shown", async () => {
  const page = await openAs("generators", "/user-management/users/add", { viewport: desktop });
  const { press, type, open, typeChoice, send } = atKeyboard(page);
  await type("Full Name *", "Nina Roy");
  // Typed without a country code, the number is expected as +919876543210.
  await type("Whatsapp No", "9876543210");
  await typeChoice("Role *", "Operator");
  await open("Things");
  // Takes the option that is active on opening, which must be sent as "*" rather than as a list of
  // ids.
  await press("Enter");
  expect(await send("Submit", /users\/new/)).toMatchObject({
    first_name: "Nina Roy",
    mobile_no: "+919876543210",
    application_details: [{ role_id: 4 }],
    things: "*",
  });
});

test("the titles of a wide table take their figures along, and are heard with them", async () => {
  const page = await openAs("generators", "/trip-view/trips", { viewport: desktop });
  const [titles, rows] = [page.locator(".ant-table-header"), page.locator(".ant-table-body")];
  const last = { name: "Peak Load (%)" };
  await rows.getByRole("columnheader", last).waitFor({ state: "attached" });
  // Focus makes the browser scroll the title into view, which moves only the header; the body has
  // to be moved along by the table.
  await titles.getByRole("columnheader", last).focus();
  // Equality alone would also hold if neither half had moved, so the body must first leave 0.
  await expect.poll(() => rows.evaluate((element) => element.scrollLeft)).toBeGreaterThan(0);
  expect(await rows.evaluate((element) => element.scrollLeft)).toBe(
    await titles.evaluate((element) => element.scrollLeft),
  );
});
