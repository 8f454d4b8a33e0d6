import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, newPage, openApplication, openAs, platform, signIn, useBrowser } from "./browser";
import { choose, press } from "./steps";

useBrowser();

test("whoever loses the network while the application is fetched can try again", async () => {
  const page = await newPage();
  await page.route("**/assets/index-*.js", (route) => route.abort(), { times: 1 });
  await page.goto(platform.address);
  // It is offered when the wait gets long.
  await page.evaluate(() => {
    for (const wait of document.getAnimations()) wait.finish();
  });
  await press(page, "Try again");
  await page.getByLabel("Email or Mobile").waitFor();
});

async function openPreferences(page: Page) {
  await page.getByRole("button", { name: "Account of Tom Vale" }).press("Enter");
  await page.getByRole("menuitem", { name: "Preferences" }).press("Enter");
}

/** "24 Dec 2026, 11:01" in Kolkata is an hour and a half earlier in Dubai. */
function clockInDubai(timeInKolkata: string): string {
  const at = new Date(Date.parse(`${timeInKolkata} UTC`) - 5_400_000);
  const clock = at.toLocaleTimeString("en-US", { timeZone: "UTC", hour: "2-digit", minute: "2-digit" });
  return clock.replace(/\s/, " ");
}

test("preferences hold at once, wherever the phone is, and survive a reload", async () => {
  const page = await openAs("towers", "/panel-view", { timezoneId: "America/New_York" });
  const filled = page.locator(".panel-card").filter({ hasText: /Filled on \d/ });
  const name = (await filled.first().getAttribute("aria-label"))!;
  const time = page.getByLabel(name, { exact: true }).getByText(/Filled on/);
  const [before] = /\d\d \w+ \d{4}, \d\d:\d\d/.exec((await time.textContent())!)!;

  // Who only looks them up goes on with the page as it is.
  const shown = (await time.elementHandle())!;
  await openPreferences(page);
  await press(page, "OK");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  expect(await shown.isVisible()).toBe(true);

  await openPreferences(page);
  await choose(page, /^Time Zone/, "Asia/Dubai");
  await choose(page, /^Time Format/, "12 hours");
  await choose(page, /^Language/, "Italian");
  await press(page, "OK");
  const timeInDubai = time.filter({ hasText: clockInDubai(before) });
  await timeInDubai.waitFor();

  await page.reload();
  await timeInDubai.waitFor();
  expect(await page.locator("body").getAttribute("class")).toBe("translate");
  await openPreferences(page);
  for (const kept of ["12 hours", "Italian"]) await page.getByRole("dialog").getByText(kept).waitFor();
});

test("a slow answer about one customer changes nothing under the next, nor where the address is copied to", async () => {
  const page = await openAs("partner", "/iot-platform/dg-monitoring/panel-view", { viewport: desktop });
  const machine = page.locator(".panel-card").first();
  await machine.waitFor();

  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  const slow = /clients\/3002\/applications\/.*\/access$/;
  await page.route(slow, async (route) => {
    await isAnswered;
    await route.continue();
  });
  const asked = page.waitForRequest(slow);
  await choose(page, "Customers", "Skyline Towers");
  await asked;
  expect(await machine.count()).toBe(0);

  /** The first machine under the name of the customer chosen last. */
  const machineOfDunmere = async (on: Page) => {
    await on.locator(".hub-header").getByText("Dunmere Estates").waitFor();
    return on.locator(".panel-card").first().getAttribute("aria-label");
  };
  await choose(page, "Customers", "Dunmere Estates");
  const name = await machineOfDunmere(page);
  const late = page.waitForResponse(slow);
  answer();
  await (await late).finished();
  expect(await machineOfDunmere(page)).toBe(name);

  const copy = await page.context().newPage();
  await copy.goto(page.url());
  expect(await machineOfDunmere(copy)).toBe(name);
});

test("a browser that darkens pages leaves these as they are", async () => {
  const page = await openApplication();
  const tools = await page.context().newCDPSession(page);
  await tools.send("Emulation.setAutoDarkModeOverride", { enabled: true });
  await page.emulateMedia({ colorScheme: "dark" });
  const ground = await page.evaluate(() => {
    document.body.style.background = "canvas";
    return getComputedStyle(document.body).backgroundColor;
  });
  expect(ground).toBe("rgb(255, 255, 255)");
});

test.each(["things", "rental-assets", "dg-monitoring/map-view"])(
  "a partner's first machine brings the views along: %s",
  async (path) => {
    const page = await openApplication(`/iot-platform/${path}`, { viewport: desktop });
    const none = { status: "success", things: [] };
    await page.route(/vendors\/.*things\/list/, (route) => route.fulfill({ json: none }), { times: 1 });
    await signIn(page, "partner");
    await page.getByRole("menuitem", { name: "Views" }).waitFor();
  },
);
