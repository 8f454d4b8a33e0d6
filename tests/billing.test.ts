import readWorkbook from "read-excel-file/node";
import { expect, test } from "vitest";
import { subscriptions } from "@demo/billing/subscriptions";
import { desktop, openAs, useBrowser } from "./browser";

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
  await press("Save");
  await press("Next Billing Cycle");
  await page.getByText("Subscription updated successfully.").waitFor();
  const { mrr: _revenue, ...kept } = before;
  expect(subscriptions().find(({ id }) => id === before.id)).toMatchObject({ ...kept, fixed_price: 750 });

  await page.getByRole("link", { name: "Audit" }).click();
  await page.getByText("Olive Hart changed a subscription.").waitFor();
});

test("the buffer periods are filled in one after the other, while each is still being saved", async () => {
  const page = await openAs("owner", "/kelvra-x/subscriptions", { viewport: desktop });
  const fields = page.getByLabel(/^Buffer period of/);
  await fields.first().fill("41");
  // The second is being typed while the list comes back after the first.
  const renewed = page.waitForResponse(/subscriptions\/list/);
  await fields.nth(1).click();
  await page.keyboard.press("Control+a");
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
