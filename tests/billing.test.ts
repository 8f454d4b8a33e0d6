import readWorkbook from "read-excel-file/node";
import { expect, test } from "vitest";
import { subscriptions, templates } from "@demo/billing/subscriptions";
import { customerOf } from "@demo/customers";
import { desktop, holdRequests, loseAnswer, openAs, useBrowser } from "./browser";
import { choose, letGoAtOnce, press } from "./steps";

useBrowser();

test("a price is changed and nothing else, the change log tells of it, and the export holds every row", async () => {
  const before = structuredClone(subscriptions().find(({ end_customer_id }) => end_customer_id === 3001)!);
  const page = await openAs("owner", "/kelvra-x/subscriptions", { viewport: desktop });
  const press = (name: string | RegExp) => page.getByRole("button", { name }).click();

  const [file] = await Promise.all([page.waitForEvent("download"), press("Export")]);
  const [{ data }] = await readWorkbook(await file.path());
  expect(data.filter(([owner]) => owner !== "Owner" && owner !== null).length).toBeGreaterThan(500);

  await press(new RegExp(`^Actions for .* #${before.id}$`));
  await page.getByRole("menuitem", { name: "Edit" }).click();
  await page.getByLabel("Fixed Price").fill("750");
  // A colleague has this one open, too.
  const stored = () => subscriptions().find(({ id }) => id === before.id)!;
  stored().max_things = 44;
  await press("Save");
  const question = page.getByText("When do you want to apply updated pricing?");
  await question.waitFor();
  await page.keyboard.press("Escape");
  await question.waitFor({ state: "detached" });
  await press("Save");
  await press("Close");
  await question.waitFor({ state: "detached" });
  expect(stored().fixed_price).toBe(before.fixed_price);
  await press("Save");
  await press("Next Billing Cycle");
  await page.getByText("Subscription updated successfully.").waitFor();
  const { mrr: _revenue, ...kept } = before;
  expect(stored()).toMatchObject({ ...kept, fixed_price: 750, max_things: 44 });

  await page.getByRole("link", { name: "Audit" }).click();
  await page.getByText("Olive Hart changed a subscription.").waitFor();
});

test("a filter that is chosen while the export is prepared holds for the file", async () => {
  const page = await openAs("owner", "/kelvra-x/subscriptions", { viewport: desktop });
  await page.locator(".ant-table-row").first().waitFor();
  const go = await holdRequests(page, /subscriptions\/list/);
  await page.getByRole("button", { name: "Export" }).click();
  await page.evaluate(() => (location.hash += "?filter=end_customer_id:3001"));
  const [file] = await Promise.all([page.waitForEvent("download"), go()]);
  const [{ data }] = await readWorkbook(await file.path());
  const ofCustomer = subscriptions().filter(({ end_customer_id }) => end_customer_id === 3001);
  expect(data.filter(([owner]) => owner !== "Owner" && owner !== null).length).toBe(ofCustomer.length);
});

test("a trial that a colleague has converted meanwhile is not billed a second time unasked", async () => {
  const trial = subscriptions().find((one) => one.plan_type === "free" && one.status === "active")!;
  const page = await openAs("owner", "/kelvra-x/subscriptions", { viewport: desktop });
  const press = (name: string | RegExp) => page.getByRole("button", { name }).click();
  await press(new RegExp(`^Actions for .* #${trial.id}$`));
  await page.getByRole("menuitem", { name: "Convert to Paid" }).click();
  await page.getByLabel("Fixed Price").fill("900");
  await page.getByLabel("Forever").check();
  subscriptions().unshift({ ...trial, id: 90_001, plan_type: "paid" });
  const count = subscriptions().length;
  await press("Save");
  const question = page.getByText("Do you want to bill this a second time ?").last();
  await question.waitFor();
  await page.keyboard.press("Escape");
  await question.waitFor({ state: "detached" });
  expect(subscriptions()).toHaveLength(count);
});

test("a new subscription has its type's template, and isn't billed again unasked when the answer was lost", async () => {
  // They were made before their partner changed to rupees.
  for (const template of templates) template.currency = "USD";
  const page = await openAs("owner", "/kelvra-x/subscriptions", { viewport: desktop });
  await press(page, "Add Subscription");
  await choose(page, "Owner *", "Northfield Power Rentals");
  await page.getByLabel("Things", { exact: true }).check();
  await choose(page, "Thing Type *", "DG Set");
  await choose(page, "Billing Frequency", "Monthly");
  await choose(page, "Thing Type *", "Fuel Tank");
  await page.locator(".subscription-form").getByText("$").first().waitFor();
  await loseAnswer(page, /subscriptions\/add/);
  const count = subscriptions().length;
  await press(page, "Save");
  await page.getByText("This may have been saved").waitFor();
  expect(subscriptions()[0]).toMatchObject({
    price_per_thing: 450,
    currency: "USD",
    billing_freq: "quarterly",
  });
  await press(page, "Save");
  await page.getByText("Do you want to bill this a second time ?").last().waitFor();
  expect(subscriptions()).toHaveLength(count + 1);
});

test("an owner who is chosen while the save looks for the currency is billed in the own one", async () => {
  customerOf(3012)!.currency = "aed";
  const page = await openAs("owner", "/kelvra-x/subscriptions", { viewport: desktop });
  await press(page, "Add Subscription");
  await choose(page, "Owner *", "Skyline Towers");
  await page.getByLabel("Things", { exact: true }).check();
  await choose(page, "Thing Type *", "DG Set");
  await page.getByRole("radio", { name: "Free Trial" }).check();
  await letGoAtOnce(page);
  await page.route(/customers\/3002\/details/, async (route) => {
    await choose(page, "Owner *", "Desert Line Contracting");
    await route.continue();
  });
  await press(page, "Save");
  await page.getByText("Subscription added successfully.").waitFor();
  expect(subscriptions()[0]).toMatchObject({ owner_id: 3012, currency: "aed" });
});

test("the buffer periods are filled in one after the other, while each is still being saved", async () => {
  const page = await openAs("owner", "/kelvra-x/subscriptions", { viewport: desktop });
  const fields = page.getByLabel(/^Buffer period of/);
  await fields.first().fill("41");
  // The second is being typed while the list comes back after the first.
  const renewed = page.waitForResponse(/subscriptions\/list/);
  await fields.nth(1).click();
  await page.keyboard.press("ControlOrMeta+a");
  await page.keyboard.type("4");
  await renewed;
  await page.locator("[aria-busy=true]").waitFor({ state: "detached" });
  await page.keyboard.type("2");
  await page.keyboard.press("Enter");
  await expect
    .poll(() =>
      subscriptions()
        .slice(0, 2)
        .map((one) => one.buffer_period),
    )
    .toEqual([41, 42]);
});

test("a phone gets as many subscriptions at a time as are chosen", async () => {
  const page = await openAs("owner", "/kelvra-x/subscriptions");
  await page.getByText("Showing 1-25 of").first().waitFor();
  await page.getByLabel("Page Size").first().click();
  await page.getByText("100 / page", { exact: true }).click();
  await page.getByText("Showing 1-100 of").first().waitFor();
  await expect.poll(() => page.locator(".paged-rows-cards > li").count()).toBe(100);
});

test("when the last page of the list loses its last row, the one before is shown", async () => {
  subscriptions().splice(26);
  const page = await openAs("owner", "/kelvra-x/subscriptions", { viewport: desktop });
  await page.locator(".ant-pagination-next").click();
  await page.getByText("26-26 of 26 items").waitFor();
  subscriptions().shift();
  const days = page.getByLabel(/^Buffer period of/);
  await days.fill("9");
  await days.press("Enter");
  await page.getByText("1-25 of 25 items").waitFor();
  await expect.poll(() => days.count()).toBe(25);
});
