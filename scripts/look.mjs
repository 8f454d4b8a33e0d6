// Shows a page as a person sees it: signs in to the running application and takes pictures at
// phone and desktop width into shots/.
//   npm run look -- generators /dg-monitoring/dashboard [--port 4173] [--wait 1500] [--press "List View"] [--full]
import { mkdirSync } from "node:fs";
import { parseArgs } from "node:util";
import { chromium } from "playwright-core";
import { needBrowser } from "./browser.mjs";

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
const [account = "generators", path = ""] = positionals;
const answers = (port) =>
  fetch(`http://localhost:${port}/`).then(
    () => true,
    () => false,
  );
const ports = values.port ? [values.port] : [5173, 4173];
const running = await Promise.all(ports.map(answers));
const port = ports[running.indexOf(true)];
if (!port) throw new Error("Nothing runs there yet. Start it in another window: npm start, or npm run dev.");
const address = `http://localhost:${port}/`;

/** What pages show in place of what is still being loaded. */
const loading = '[aria-busy="true"], [aria-label="Loading"], .load-center';
async function settle(page) {
  await page.waitForTimeout(Number(values.wait));
  const isLoaded = (selector) => !document.querySelector(selector);
  await page.waitForFunction(isLoaded, loading, { timeout: 30_000 });
  // Charts draw themselves in.
  await page.waitForTimeout(1000);
}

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
  await settle(page);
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
