import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, phone, useBrowser } from "./browser";
import { press } from "./steps";

useBrowser();

const address = (page: Page) => page.evaluate(() => location.hash);

test.each([
  {
    what: "the sheet of a machine on the map",
    account: "generators",
    path: "/map-view",
    viewport: phone,
    filter: (page: Page) => page.getByRole("button", { name: "Running" }).click(),
    open: (page: Page) => page.locator(".generator-row").first().getByRole("strong").click(),
    cover: ".map-picked",
  },
  {
    what: "a form beside a list",
    account: "owner",
    path: "/kelvra-x/hardware-production/production-inventory/products/",
    viewport: desktop,
    filter: (page: Page) => page.getByRole("tab", { name: "Circuits" }).click(),
    open: (page: Page) => page.getByRole("button", { name: "Add Circuit" }).click(),
    cover: ".form-drawer",
  },
  {
    what: "a question",
    account: "owner",
    path: "/kelvra-x/hardware-production/production-inventory/products/",
    viewport: desktop,
    filter: (page: Page) => page.getByRole("tab", { name: "Circuits" }).click(),
    open: (page: Page) => page.getByRole("button", { name: "Delete" }).first().click(),
    cover: ".ant-modal-confirm",
  },
])("Back closes $what, and then undoes what was chosen before", async (tried) => {
  const page = await openAs(tried.account, tried.path, { viewport: tried.viewport });
  const cover = page.locator(tried.cover).filter({ visible: true });
  await tried.filter(page);
  await expect.poll(() => address(page)).not.toBe(`#${tried.path}`);
  const filtered = await address(page);

  // Closed by its own button it leaves nothing for Back to do.
  for (const close of [
    () => page.goBack(),
    () =>
      cover
        .getByRole("button", { name: /^(Close|Cancel|No)$/ })
        .first()
        .click(),
  ]) {
    await tried.open(page);
    await cover.waitFor();
    await close();
    await cover.waitFor({ state: "detached" });
    expect(await address(page)).toBe(filtered);
  }
  await page.goBack();
  await expect.poll(() => address(page)).toBe(`#${tried.path}`);
  expect(await cover.count()).toBe(0);
});

test("Back waits for the save of a form that has an address, and then leads out of its pages", async () => {
  const path = "/kelvra-x/user-management/users/view";
  const page = await openAs("owner", path, { viewport: desktop });
  const form = page.locator(".form-drawer");
  await press(page, "Roles");
  await press(page, "New Role");
  await page.getByLabel("Role Name").fill("Warden");
  await page.getByRole("tree").getByText("View", { exact: true }).click();
  let answer = () => {};
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/role/, async (route) => {
    if (route.request().method() !== "GET") await held;
    await route.continue();
  });
  await press(page, "Submit");
  for (const _ of [1, 2]) {
    await page.goBack();
    await expect.poll(() => address(page)).toMatch(/roles\/add$/);
    expect(await form.count()).toBe(1);
  }
  answer();
  await form.waitFor({ state: "detached" });

  await page.goBack();
  await form.waitFor();
  await page.goBack();
  await form.waitFor({ state: "detached" });
  await page.goBack();
  await expect.poll(() => address(page)).toBe(`#${path}`);
});
