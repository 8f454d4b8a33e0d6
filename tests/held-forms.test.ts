import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";
import { choose, press } from "./steps";

useBrowser();

interface Form {
  account: string;
  path: string;
  /** Fills the form in, and returns a field of it. */
  fill(page: Page): Promise<Locator>;
  button: string;
  request: RegExp;
  /** There is nothing behind it. */
  isPage?: true;
}

const forms: [string, Form][] = [
  [
    "a user's own name",
    {
      account: "generators",
      path: "/reports",
      async fill(page) {
        await press(page, /^Account of/);
        await page.getByRole("menuitem", { name: /Profile/ }).click();
        await page.getByRole("dialog").getByRole("button", { name: "Edit" }).first().click();
        return page.getByLabel("Name", { exact: true });
      },
      button: "Save",
      request: /profile\/edit/,
    },
  ],
  [
    "a customer's applications",
    {
      account: "owner",
      path: "/kelvra-x/customer-management/3008/applications/edit",
      fill: async (page) => page.getByRole("checkbox", { name: "SMS" }),
      button: "Save",
      request: /customers\/3008\/edit/,
    },
  ],
  [
    "a territory",
    {
      account: "partner",
      path: "/iot-platform/user-management/territory/view",
      async fill(page) {
        await press(page, "Add new territory");
        await page.getByLabel("Name of the territory *").fill("East");
        return page.getByLabel("Name of the territory *");
      },
      button: "Create",
      request: /territories\/add/,
      isPage: true,
    },
  ],
  [
    "several things",
    {
      account: "plain",
      path: "/iot-platform/things/quick-add",
      async fill(page) {
        await choose(page, /Customer Name/);
        await choose(page, /Thing Type/);
        await page.getByLabel("Thing Name*").fill("Pump 7");
        return page.getByLabel("Thing Name*");
      },
      button: "Add Things",
      request: /things\/add/,
    },
  ],
  [
    "the columns of a report",
    {
      account: "generators",
      path: "/reports/dg-run-reports?things=[30010001]&period=Yesterday",
      async fill(page) {
        await press(page, "Columns");
        return page.getByLabel("Total runhour");
      },
      button: "Save",
      request: /clients\/3001\/.*(config|preferences)/,
    },
  ],
];

test.each(forms)(
  "%s: the form waits and keeps the focus while it is sent, and goes on after a refusal",
  async (_, form) => {
    const page = await openAs(form.account, form.path, { viewport: desktop });
    const field = await form.fill(page);
    const canBePressed = () =>
      field.click({ trial: true, timeout: 500 }).then(
        () => true,
        () => false,
      );
    let whileSent: boolean | undefined;
    let leadsAway: boolean | undefined;
    await page.route(form.request, async (route) => {
      if (route.request().method() === "GET") return route.continue();
      whileSent = await canBePressed();
      for (const key of ["Tab", "Tab", "Tab"]) await page.keyboard.press(key);
      leadsAway = await page.evaluate(() =>
        Boolean(document.activeElement?.matches(':not(body, [role="dialog"] *)')),
      );
      await route.fulfill({ json: { status: "failure", message: "Not now" } });
    });
    await expect.poll(canBePressed).toBe(true);
    await press(page, form.button);
    await page.getByText("Not now").waitFor();
    expect(whileSent).toBe(false);
    expect(form.isPage || !leadsAway).toBe(true);
    await expect.poll(canBePressed).toBe(true);
  },
);
