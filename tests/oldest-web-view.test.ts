import { afterAll, beforeAll, expect, test } from "vitest";
import type { PageKey } from "@/app/routes/page-keys";
import { DEMO_PASSWORD } from "@demo/accounts";
import { type RunningPlatform, startPlatform } from "@demo/server";
// @ts-expect-error a plain script, shared with the install step
import { hasOldBrowser, launchOldBrowser } from "../scripts/old-browser.mjs";
import { phone } from "./browser";
import { clockShift, shiftClock } from "./clock";
import { stops } from "./tour/stops";

/** What is used here of the old browser's own driver. */
interface Tab {
  on(event: "pageerror", listener: (error: Error) => void): void;
  setViewport(size: typeof phone): Promise<void>;
  evaluateOnNewDocument<Given>(run: (given: Given) => void, given: Given): Promise<void>;
  goto(address: string): Promise<unknown>;
  waitForSelector(selector: string, options?: { hidden: boolean }): Promise<unknown>;
  waitForFunction<Given>(run: (given: Given) => unknown, options: object, given: Given): Promise<unknown>;
  type(selector: string, text: string): Promise<void>;
  evaluate<Result, Given>(run: (given: Given) => Result, given: Given): Promise<Result>;
}

interface OldBrowser {
  newPage(): Promise<Tab>;
  close(): Promise<void>;
}

let platform: RunningPlatform;
const browsers: OldBrowser[] = [];

beforeAll(async () => {
  platform = await startPlatform();
});
afterAll(async () => {
  await Promise.all(browsers.map((browser) => browser.close()));
  await platform?.close();
});

async function signIn(account: string) {
  // One for each: it draws nothing in a tab that lies behind another.
  const browser = (await launchOldBrowser()) as OldBrowser;
  browsers.push(browser);
  const tab = await browser.newPage();
  const errors: string[] = [];
  tab.on("pageerror", ({ message }) => errors.push(message));
  await tab.setViewport(phone);
  await tab.evaluateOnNewDocument(shiftClock, clockShift);
  await tab.goto(`${platform.address}#/more`);
  await tab.waitForSelector("form input");
  await tab.type("form input", `${account}@demo.kelvra.example\n`);
  await tab.waitForSelector("input[type=password]");
  await tab.type("input[type=password]", `${DEMO_PASSWORD}\n`);
  await tab.waitForSelector("main");
  return { tab, errors };
}

/** Runs in the page: it can use nothing around it. */
function isShown({ text, flags }: { text: string; flags: string }) {
  const maps = [...document.querySelectorAll(".klvr-map")];
  return new RegExp(text, flags).test(document.body.innerText) && maps.every((map) => map.clientHeight > 200);
}

// Live pages, lists and forms; the reports are built by workers.
const pages: Record<string, PageKey[]> = {
  generators: [
    "GeneratorDashboard",
    "GeneratorMapView",
    "GeneratorPanelView",
    "RealTimeViewTemplate17",
    "DetailedViewTemplate17",
    "LifetimeReports",
    "FuelTankDailyReports",
  ],
  partner: ["GeneratorMapView", "TerritoryPage", "UsersManagement", "ThingList", "OrdersList", "AssetList"],
};

test.runIf(hasOldBrowser).concurrent.each(Object.entries(pages))(
  "the pages of %s come up in the oldest web view",
  async (account, keys) => {
    const { tab, errors } = await signIn(account);
    for (const key of keys) {
      const stop = [stops[key]].flat().find((one) => one.account === account && one.shows)!;
      const { source: text, flags } = new RegExp(stop.shows!, "i");
      await tab.evaluate((address) => void (location.hash = address), stop.address);
      await tab.waitForFunction(isShown, { timeout: 60_000 }, { text, flags }).catch(async () => {
        const shown = await tab.evaluate(() => document.body.innerText.slice(0, 300), undefined);
        errors.push(`${key} never shows ${text}, or its map, but "${shown}"`);
      });
    }
    expect(errors).toEqual([]);
  },
  300_000,
);
