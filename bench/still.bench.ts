import { setTimeout as pause } from "node:timers/promises";
import { type BrowserContext, chromium } from "playwright-core";
import { DEMO_PASSWORD } from "@demo/accounts";
// @ts-expect-error a plain script, shared with the install step
import { needBrowser } from "../scripts/browser.mjs";
import type { TakenFigure } from "./measure";
import { startBuilt } from "./platform";

const windows = [
  { width: 390, height: 844 },
  { width: 1440, height: 900 },
];

const watchShifts = `
  globalThis.shift = 0;
  new PerformanceObserver((list) => {
    for (const { value, hadRecentInput } of list.getEntries()) if (!hadRecentInput) shift += value;
  }).observe({ type: "layout-shift", buffered: true });`;

/** As on a phone's network the answers come one by one, and always in the same order. */
const waitOf = (url: string) =>
  [...url.replace(/\d/g, "")].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 701, 7);

async function signIn(context: BrowserContext, address: string, account: string) {
  const page = await context.newPage();
  await page.goto(address);
  await page.getByLabel("Email or Mobile").fill(`${account}@demo.kelvra.example`);
  await page.getByRole("button", { name: "Next" }).click();
  await page.getByLabel("Password", { exact: true }).fill(DEMO_PASSWORD);
  await page.getByRole("button", { name: "Login", exact: true }).click();
  await page.locator("main.page-contains").waitFor();
  await page.close();
}

async function shiftOf(context: BrowserContext, address: string, size: (typeof windows)[number]) {
  const page = await context.newPage();
  await page.setViewportSize(size);
  await page.route("**/*", async (route) => {
    await pause(waitOf(route.request().url()));
    await route.continue();
  });
  await page.addInitScript(watchShifts);
  await page.goto(address);
  await page.locator("main.page-contains").waitFor();
  await page.waitForLoadState("networkidle");
  await pause(1000);
  const shift = await page.evaluate<number>("shift");
  await page.close();
  return shift;
}

async function takeShift(account: string) {
  const platform = await startBuilt();
  const browser = await chromium.launch({ executablePath: needBrowser() as string });
  const context = await browser.newContext();
  await signIn(context, platform.address, account);
  const shifts: number[] = [];
  for (const size of windows) shifts.push(await shiftOf(context, platform.address, size));
  await browser.close();
  await platform.close();
  return { ratio: Math.max(...shifts) };
}

const figure = (whose: string, account: string): TakenFigure => ({
  name: `how far the first page of ${whose} jumps while it loads, on a phone or at a desk`,
  atMost: 0.05,
  take: () => takeShift(account),
});

export default [
  figure("an operator", "generators"),
  figure("a partner", "partner"),
  figure("the staff", "owner"),
];
