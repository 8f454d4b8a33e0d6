import { chromium } from "playwright-core";
// @ts-expect-error a plain script, shared with the install step
import { needBrowser } from "../../scripts/browser.mjs";
// @ts-expect-error a plain script, shared with those who take pictures
import { phone, visit } from "../../scripts/visitor.mjs";
import type { TakenFigure } from "../measure";
import { startBuilt } from "../platform";

/** A phone waits for each of them, however little it brings. */
async function countRequests() {
  const platform = await startBuilt();
  const browser = await chromium.launch({ executablePath: needBrowser() as string });
  const page = await visit(browser, platform.address, { account: "fleet2000", viewport: phone });
  let ratio = 0;
  page.on("request", (request: { url(): string }) => (ratio += Number(request.url().includes("/api/"))));
  const file = page.waitForEvent("download", { timeout: 120_000 });
  await page.goto(`${platform.address}#/reports/yesterday-data-reports`);
  await file;
  await browser.close();
  await platform.close();
  return { ratio };
}

export default [
  { name: "requests for yesterday's report of 2,000 sets", atMost: 20, take: countRequests },
] satisfies TakenFigure[];
