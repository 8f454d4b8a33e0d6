import { existsSync } from "node:fs";
import { chromium, type Browser, type BrowserContextOptions, type Page } from "playwright-core";
import { afterAll, afterEach, beforeAll } from "vitest";
import { STORE_PACKAGE } from "@/data/access";
import { accounts, DEMO_PASSWORD } from "@demo/accounts";
import { built, type PlatformOptions, startPlatform, type RunningPlatform } from "@demo/server";
import { tokenFor } from "@demo/sessions";
// @ts-expect-error a plain script, shared with the install step
import { needBrowser } from "../scripts/browser.mjs";
import { clockShift, shiftClock } from "./clock";

export const phone = { width: 390, height: 844 };
export const desktop = { width: 1440, height: 900 };

let browser: Browser;
export let platform: RunningPlatform;

/** A real browser and a demo platform of its own for the tests of one file; `folder` holds another built page. */
export function useBrowser(folder?: string) {
  useSharedBrowser({ folder });
  // A live page goes on working when its test is over, and slows the next ones down.
  afterEach(async () => {
    const pages = browser.contexts().flatMap((context) => context.pages());
    // An answer that a test is still preparing then reaches nobody: that is no fault.
    await Promise.all(pages.map((page) => page.unrouteAll({ behavior: "ignoreErrors" })));
    await Promise.all(browser.contexts().map((context) => context.close()));
  });
}

/** The same for tests that run side by side: each closes what it opened. */
export function useSharedBrowser(options?: PlatformOptions) {
  beforeAll(async () => {
    if (!existsSync(options?.folder ?? built)) throw new Error("Nothing is built yet: npm run build");
    platform = await startPlatform(options);
    browser = await chromium.launch({ executablePath: needBrowser() as string });
  });
  afterAll(async () => {
    await browser?.close();
    await platform?.close();
  });
}

export interface PageOptions {
  viewport?: { width: number; height: number };
  /** The main pointer is a finger. */
  hasTouch?: boolean;
  /** The phone's zone; the user's own is a preference. */
  timezoneId?: string;
}

/**
 * A dialog or a list stands still for a moment before it unfolds, and a busy button does nothing. A press made then
 * would miss: this makes it wait.
 */
function holdPressesWhileOpening() {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(
    ':is(.ant-modal, .ant-popover, .ant-dropdown, .ant-select-dropdown, .ant-picker-dropdown, .ant-drawer-content-wrapper):is([class*="-appear"], [class*="-enter"]) * { pointer-events: none !important }' +
      ".ant-btn-loading { pointer-events: none !important }" +
      // Else the page behind is scrolled before a press at the list's end, and the list follows during the press.
      "html:has(.ant-select-dropdown:not(.ant-select-dropdown-hidden)) { scroll-padding: 0 !important }" +
      // A question takes no answer in its first half second, and an opened record is not saved in that time.
      "@keyframes unanswered { to { pointer-events: none } }" +
      ":is(.ant-modal-confirm-btns, .ant-modal-footer, .password-back) button, .form-drawer .ant-drawer-footer .ant-btn-primary { animation: unanswered 1s step-start !important }",
  );
  document.adoptedStyleSheets = [sheet];
}

/** A window of its own, on the tests' clock. Nothing slides in it: that would only cost time. */
export async function newContext(options: BrowserContextOptions = {}) {
  const context = await browser.newContext({
    viewport: phone,
    reducedMotion: "reduce",
    // Else it is the machine's: where decimals have a comma, typed numbers are read in another way.
    locale: "en-US",
    ...options,
  });
  await context.addInitScript(shiftClock, clockShift);
  await context.addInitScript(holdPressesWhileOpening);
  return context;
}

/** A page on which an uncaught error fails the test. */
export async function newPage(options: PageOptions = {}): Promise<Page> {
  const page = await (await newContext(options)).newPage();
  page.on("pageerror", (error) => {
    throw error;
  });
  return page;
}

/** Opens the application where nobody is signed in. */
export async function openApplication(path = "/", options: PageOptions = {}): Promise<Page> {
  const page = await newPage(options);
  await page.goto(`${platform.address}#${path}`);
  return page;
}

/** Signs in by e-mail and password, as one of the demo platform's accounts. */
export async function signIn(page: Page, account: string, password = DEMO_PASSWORD) {
  await page.getByLabel("Email or Mobile", { exact: true }).fill(`${account}@demo.kelvra.example`);
  await page.getByRole("button", { name: "Next", exact: true }).click();
  await page.getByLabel("Password", { exact: true }).fill(password);
  await page.getByRole("button", { name: "Login", exact: true }).click();
}

export async function openAs(account: string, path = "/", options: PageOptions = {}): Promise<Page> {
  const page = await openApplication(path, options);
  await signIn(page, account);
  await page.getByLabel("Email or Mobile").waitFor({ state: "detached" });
  return page;
}

/** What the store's app has stored on the phone of a rider who signed in earlier. */
export function storeSignIn(rider = accounts.find(({ hasPassword }) => !hasPassword)!) {
  return { package_name: STORE_PACKAGE, "Refresh-Token": tokenFor(rider, "refresh") };
}

/** A press on a list or a calendar that is still sliding open misses its mark. */
export const standing = (popup: string) => `${popup}:visible:not([class*="-appear"], [class*="-enter"])`;

/** Such requests wait until what this returns is called. */
export async function holdRequests(page: Page, path: string | RegExp) {
  let go!: () => void;
  const mayGo = new Promise<void>((resolve) => (go = resolve));
  await page.route(path, async (route) => {
    await mayGo;
    await route.continue();
  });
  return go;
}

/** The platform takes the next such request, and its answer is lost on the way. */
export const loseAnswer = (page: Page, path: RegExp) =>
  page.route(
    path,
    async (route) => {
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
