import { availableParallelism } from "node:os";
import type { Page } from "playwright-core";
import { test, vi } from "vitest";
import { desktop, phone, useSharedBrowser } from "../browser";
import { barriers, brokenTexts, shownPages, sidewaysOverflow } from "./findings";
import { refuseWhenAsked } from "./refusals";
import { stops, type Stop } from "./stops";
import { visit, type Visit } from "./visit";
import { PATIENCE } from "./windows";

useSharedBrowser({ intercept: refuseWhenAsked });
vi.setConfig({ maxConcurrency: Math.ceil(availableParallelism() / 2), testTimeout: 8 * PATIENCE });

const wordsOfFailure = /could not|couldn't|unable to|failed|refused|not authori[sz]ed|went wrong/i;
const failureNotice = /could not be (?:loaded|shown)|Unable to load data|Page not supported/;

const visibleText = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first();

async function awaitText(page: Page, text: string | RegExp): Promise<string[]> {
  try {
    await visibleText(page, text).waitFor();
    return [];
  } catch {
    const shown = (await page.locator("body").innerText()).replace(/\s+/g, " ").slice(0, 300);
    return [`never shows ${String(text)}, but "${shown}"`];
  }
}

async function inspect({ page, errors, rest }: Visit, awaited?: string | RegExp): Promise<string[]> {
  const missing = awaited ? await awaitText(page, awaited) : [];
  return [
    ...missing,
    ...(missing.length > 0 || (await rest()) ? [] : ["never ends loading"]),
    ...(await sidewaysOverflow(page)),
    ...(await brokenTexts(page)),
    ...errors.map((message) => `uncaught: ${message}`),
  ];
}

const withData = (stop: Stop, viewport: typeof phone) =>
  visit(stop, { viewport }, async (visited) => {
    const { page } = visited;
    const found = await inspect(visited, stop.shows);
    const notices = await visibleText(page, failureNotice).allInnerTexts();
    found.push(...notices.map((notice) => `says "${notice}"`), ...(await barriers(page)));
    return { pages: await shownPages(page), found: found.map((one) => `${viewport.width} px: ${one}`) };
  });

async function refused(stop: Stop): Promise<string[]> {
  if (stop.asksNothing) return [];
  const found = await visit(stop, { viewport: phone, isRefused: true }, (visited) =>
    inspect(visited, wordsOfFailure),
  );
  return found.map((one) => `refused: ${one}`);
}

for (const [key, ofPage] of Object.entries(stops)) {
  for (const stop of [ofPage].flat()) {
    test.concurrent(`${key}: ${stop.account} at ${stop.address}`, async () => {
      const narrow = await withData(stop, phone);
      const wide = await withData(stop, desktop);
      const found = [...narrow.found, ...wide.found, ...(await refused(stop))];

      // Some addresses lead to one page on a phone and to another in a wide window.
      const met = [...new Set([...narrow.pages, ...wide.pages])];
      if (!met.includes(stop.within ?? key))
        found.unshift(`the address shows ${met.join(", ") || "no page"}`);
      if (found.length > 0) throw new Error(found.join("\n"));
    });
  }
}
