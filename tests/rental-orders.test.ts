import { readFile } from "node:fs/promises";
import type { Page, Route } from "playwright-core";
import { expect, test } from "vitest";
import { savePictures } from "@demo/rental/riders";
import { desktop, loseAnswer, openAs, phone, standing, useBrowser } from "./browser";
import { choose as chooseOption } from "./steps";

useBrowser();

const ORDERS = "/iot-platform/rental-orders";

function handsOn(page: Page) {
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const choose = (field: string, option?: string | RegExp) =>
    chooseOption(page.getByRole("dialog"), field, option);
  const pickDay = async (field: string, day: string) => {
    const calendar = page.locator(".ant-picker-dropdown:visible");
    await page.getByLabel(field, { exact: true }).click();
    await page.locator(standing(".ant-picker-dropdown")).getByTitle(day).click();
    await calendar.waitFor({ state: "hidden" });
  };
  const pickTime = async (field: string, hour: string) => {
    await page.getByLabel(field, { exact: true }).click();
    const hours = page.locator(`${standing(".ant-picker-dropdown")} .ant-picker-time-panel-column`).first();
    await hours.getByText(hour, { exact: true }).click();
    await button("OK").click();
    await page.locator(".ant-picker-dropdown:visible").waitFor({ state: "hidden" });
  };
  const save = async (name: string) => {
    const [request] = await Promise.all([
      page.waitForRequest(/rental-orders\/.*(add|edit)/),
      button(name).click(),
    ]);
    return request.postDataJSON() as Record<string, unknown>;
  };
  return { button, choose, pickDay, pickTime, save };
}

test("a vendor adds an order at the estimated price, finds it in the report and deletes it", async () => {
  const page = await openAs("partner", "/", { viewport: desktop });
  const { button, choose, pickDay, save } = handsOn(page);
  await page.getByText("Total Order").waitFor();
  // Without the partner's zone nobody knows which days the orders have.
  await page.route(/customers\/1100\/details/, (route) => route.abort());
  await page.getByRole("link", { name: "Orders" }).click();
  await button("Try again").waitFor();
  await page.unrouteAll();
  await button("Try again").click();
  await button("Add New Order").click();
  await page.getByPlaceholder("Enter Order ID").fill("R&D/7");
  await choose("Customer *", "Millbrook Hospitals");
  await pickDay("Start Date *", "2026-11-19");
  await pickDay("End Date *", "2026-12-02");
  await choose("Add Things *");
  await choose("Item 1", "Power cable");
  await page.getByLabel("Quantity 1").fill("3");
  await choose("Item 1", "Diesel");
  await choose("Item 1", "Power cable");
  await choose("Billing Cycle *", "Weekly");
  await page.getByLabel("Fixed", { exact: true }).check();
  await page.getByLabel("Price/week").fill("999.75");
  await page.getByText("Saved as 999").waitFor();
  await page.getByText("₹ 1998", { exact: true }).waitFor();

  await page.getByLabel("Fixed", { exact: true }).uncheck();
  await page.getByRole("dialog").getByRole("button", { name: "Add New Order" }).click();
  await page
    .getByRole("group", { name: "Billing Structure" })
    .getByText("Please enter either fixed or variable price")
    .waitFor();
  await page.getByLabel("Fixed", { exact: true }).check();
  const [request] = await Promise.all([
    page.waitForRequest(/rental-orders\/add/),
    page.getByRole("dialog").getByRole("button", { name: "Add New Order" }).click(),
  ]);
  expect(request.postDataJSON()).toMatchObject({
    inventory_items: [{ quantity: 3 }],
    billing_structure: { one_time: 0, fixed: 999 },
  });
  await page.getByRole("dialog").waitFor({ state: "detached" });

  await page.getByLabel("Search by Order ID").fill("R&D");
  await page.getByText("1-1 of 1 items").first().waitFor();
  await button("Report").click();
  await page.getByRole("dialog").getByText("CSV", { exact: true }).click();
  const [file] = await Promise.all([page.waitForEvent("download"), button("Download").click()]);
  const text = await readFile(await file.path(), "utf8");
  expect(text.split("\n")[8]).toContain("Search Text - R&D");
  expect(text).toMatch(/R&D\/7\W+Millbrook Hospitals\W+19 Nov 2026\W+02 Dec 2026\W+close/);

  await button("Actions of R&D/7").click();
  await page.getByRole("menuitem", { name: "Edit" }).click();
  await page.getByText("₹ 1998", { exact: true }).waitFor();
  expect(await save("Save changes")).toEqual(request.postDataJSON());
  await page.waitForURL(/rental-orders$/);

  await button("Actions of R&D/7").click();
  await page.getByRole("menuitem", { name: "Delete" }).click();
  const refusal = { status: "failure", message: "This order is being billed." };
  await page.route(/rental-orders\/\d+\/delete/, (route) => route.fulfill({ json: refusal }), { times: 1 });
  await button("Yes, delete").click();
  await page.getByText(refusal.message).waitFor();
  await button("Yes, delete").last().click();
  await page.getByText("No orders found").waitFor();
});

test("the hub reviews a rider's documents, gives the booking a bike, and can't change it without a price", async () => {
  const page = await openAs("storehub", ORDERS, { viewport: phone });
  const { button, choose, pickTime, save } = handsOn(page);
  await button("Leela Nair").click();
  await button("Approve").waitFor();
  savePictures(3082001, { aadhar: { front: "/media/documents/licence-front.svg" } });
  let mayUntick = true;
  const look = async (route: Route) => {
    mayUntick = await page.getByRole("checkbox").first().isEnabled();
    await route.continue();
  };
  await page.route(/rental-orders\/list/, look, { times: 1 });
  await button("Approve").click();
  await page.getByText("The documents have changed since you opened them. Nothing was sent.").waitFor();
  expect(mayUntick).toBe(false);
  await button("Approve").click();
  await page.waitForURL(/142\/asset-assign/);
  await button("Save").click();
  await page.getByRole("dialog").getByText("Please select at least one thing").waitFor();
  await choose("Add Things *");
  await button("Save").click();
  await page.waitForURL(/142\/details/);
  // Until the form has gone, Back would close that.
  await page.getByText("Total Asset on Rent").waitFor();

  await page.goBack();
  await button("Actions of ZR-142").click();
  await page.getByRole("menuitem", { name: "Edit" }).click();
  await page.route(/item-groups\/\d+\/bill/, (route) => route.abort());
  await pickTime("End time", "17:00");
  await button("Continue").click();
  await page.getByText("Select Items").waitFor();
  await button("Continue").click();
  await button("Try again").waitFor();
  await page.goBack();
  await page.getByText("Select Items").waitFor();
  await button("Continue").click();
  await button("Save changes").click();
  await page.getByText("Couldn't fetch price").waitFor();
  await page.unrouteAll();
  await button("Try again").click();
  await page.getByText("Rs 495.6").waitFor();
  expect(await save("Save changes")).toMatchObject({ billing_structure: { one_time: 495 } });
  await page.getByText("Order updated successfully").waitFor();
});

test("a test drive of a new customer is entered, approved, only looked at by the desk, and given a car", async () => {
  const entering = await openAs("salesrep", "/", { viewport: phone });
  const { button, choose, pickDay, pickTime } = handsOn(entering);
  await button("Add New Order").click();
  await entering.getByLabel("Enquiry Number:").fill("ENQ-77");
  const number = entering.getByLabel("Mobile Number *");
  const name = entering.getByPlaceholder("Enter Customer Name");
  await number.fill("+91 91234 56780");
  await name.fill("Ira");
  await number.fill("");
  await name.fill("");
  await name.blur();
  await entering.getByRole("combobox", { name: "Customer Name *" }).waitFor();
  await number.fill("+91 91234 56780");
  await name.fill("Ira Bose");
  await pickDay("Date *", "2026-11-20");
  await pickTime("Time *", "11");
  await choose("Select Product *");
  await entering.getByRole("dialog").getByRole("button", { name: "Add New Order" }).click();
  await entering.getByText("Order added successfully").waitFor();

  const approving = await openAs("approver", ORDERS, { viewport: desktop });
  await approving.getByRole("link", { name: "ENQ-77" }).click();
  await approving.getByText("Ira Bose (+919123456780)").waitFor();
  const address = new URL(approving.url()).hash.slice(1);
  await handsOn(approving).button("Approve").click();
  await approving.getByRole("link", { name: "ENQ-77" }).waitFor({ state: "detached" });

  const looking = await openAs("drivedesk", address, { viewport: desktop });
  await looking.getByText("You are not authorised to edit orders.").waitFor();
  const row = looking.getByRole("row", { name: /ENQ-77/ });
  expect(await row.innerText()).toMatch(/20 Nov 2026, 11:00[^]*New Order \(Approved\)/);
  expect(await row.locator("a, button").count()).toBe(0);

  const assigning = await openAs("showroom", address, { viewport: desktop });
  await handsOn(assigning).choose("Assign Asset");
  await assigning.getByText(/Orders? Booked/).waitFor();
  await handsOn(assigning).button("Save changes").click();
  await assigning.getByRole("row", { name: /ENQ-77.*Car 1.*Sunil Das.*Upcoming/ }).waitFor();
});

test("a representative who looks whether a drive was added, as no answer came, finds it", async () => {
  const page = await openAs("salesrep");
  const { button, choose, pickDay, pickTime } = handsOn(page);
  await button("Add New Order").click();
  await page.getByLabel("Enquiry Number:").fill("ENQ-78");
  await choose("Customer Name *");
  await pickDay("Date *", "2026-11-20");
  await pickTime("Time *", "11");
  await choose("Select Product *");
  await loseAnswer(page, /rental-orders\/add/);
  await page.getByRole("dialog").getByRole("button", { name: "Add New Order" }).click();
  await page.getByText("ENQ-78").waitFor();
});

test("a form keeps its entries when the code of a chart in it doesn't come", async () => {
  const page = await openAs("drivemanager", ORDERS);
  page.removeAllListeners("pageerror");
  const { button, choose } = handsOn(page);
  await button("Add New Order").click();
  const address = page.getByLabel("Site Address");
  await address.fill("12 Long Road");
  await choose("Select Product *", "Orlan Compact");
  await page.route("**/assets/*.js", (route) => route.abort());
  await choose("Assign Asset");
  await page.getByText("The chart could not be shown.").waitFor();
  await button("Try again").click();
  await page.getByText("What has been entered and not saved is lost.").waitFor();
  await button("No").click();
  expect(await address.inputValue()).toBe("12 Long Road");
});
