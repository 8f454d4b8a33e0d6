// Shows a page as a person sees it: signs in to a running demo platform and takes pictures at
// phone and desktop width into shots/.
//   npm run look -- generators "/dg-monitoring/dashboard" [--port 4173] [--wait 1500] [--full]
import { mkdirSync } from "node:fs";
import { parseArgs } from "node:util";
import { chromium } from "playwright-core";
import { needBrowser } from "./browser.mjs";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    port: { type: "string", default: process.env.PORT || "4173" },
    wait: { type: "string", default: "1500" },
    /** The whole page, not only what fits the screen. */
    full: { type: "boolean", default: false },
    /** A button or text to press before the picture; may be repeated. */
    press: { type: "string", multiple: true, default: [] },
    out: { type: "string", default: "shots" },
  },
});
const [account = "generators", path = ""] = positionals;
const address = `http://localhost:${values.port}/`;

mkdirSync(values.out, { recursive: true });
const browser = await chromium.launch({ executablePath: needBrowser() });
for (const [width, height] of [
  [390, 844],
  [1440, 900],
]) {
  const page = await browser.newPage({ viewport: { width, height } });
  await page.context().addCookies([{ name: "KelvraEssentialCookies", value: "accept", url: address }]);
  page.on("pageerror", (error) => console.error(`${width}px page error: ${error.message}`));
  page.on("console", (message) => {
    if (message.type() === "error") console.error(`${width}px console: ${message.text()}`);
  });
  await page.goto(`${address}#${path || "/"}`);
  if (account !== "nobody") {
    await page.locator("#mobile_email").fill(`${account}@demo.kelvra.example`);
    await page.locator("#next_btn").click();
    await page.locator("input[type=password]").fill("kelvra-demo");
    await page
      .locator("#login_btn")
      .getByRole("button", { name: "Login" })
      .or(page.locator("#login_btn"))
      .last()
      .click();
    await page.locator("#mobile_email").waitFor({ state: "detached", timeout: 15_000 });
  }
  await page.waitForTimeout(Number(values.wait));
  for (const label of values.press) {
    await page
      .getByText(label, { exact: true })
      .or(page.getByRole("button", { name: label }))
      .first()
      .click();
    await page.waitForTimeout(600);
  }
  const name = `${account}${(path || "/").replace(/[^\w]+/g, "-").replace(/-$/, "")}-${width}.png`;
  await page.screenshot({ path: `${values.out}/${name}`, fullPage: values.full });
  console.log(`${values.out}/${name}  ${page.url().replace(address, "")}`);
  await page.close();
}
await browser.close();
