// Shows a page as a person sees it: signs in to the running application and takes pictures at
// phone and desktop width into shots/.
//   npm run look -- generators /dg-monitoring/dashboard [--port 4173] [--wait 1500] [--press "List View"] [--full]
import { mkdirSync } from "node:fs";
import { parseArgs } from "node:util";
import { chromium } from "playwright-core";
import { needBrowser } from "./browser.mjs";
import { desk, phone, runningAddress, visit } from "./visitor.mjs";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    /** Where `npm run dev` runs, else where `npm start` does. */
    port: { type: "string", default: process.env.PORT },
    wait: { type: "string", default: "1500" },
    /** The whole page, not only what fits the screen. */
    full: { type: "boolean", default: false },
    /** A button or text to press before the picture; may be repeated. */
    press: { type: "string", multiple: true, default: [] },
    out: { type: "string", default: "shots" },
  },
});
const [account = "generators", path = "/"] = positionals;
const address = await runningAddress(values.port);

mkdirSync(values.out, { recursive: true });
const browser = await chromium.launch({ executablePath: needBrowser() });
for (const viewport of [phone, desk]) {
  const page = await visit(browser, address, { account, path, viewport, wait: Number(values.wait) });
  for (const label of values.press) {
    await page
      .getByText(label, { exact: true })
      .or(page.getByRole("button", { name: label }))
      .first()
      .click();
    await page.waitForTimeout(600);
  }
  const name = `${account}${path.replace(/[^\w]+/g, "-").replace(/-$/, "")}-${viewport.width}.png`;
  await page.screenshot({ path: `${values.out}/${name}`, fullPage: values.full });
  console.log(`${values.out}/${name}  ${page.url().replace(address, "")}`);
  await page.close();
}
await browser.close();
