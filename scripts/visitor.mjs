// Visits the running application as one of the demo platform's accounts, for those who take pictures of it.

/** The address of the given port, else of `npm run dev`, else of `npm start`. */
export async function runningAddress(port) {
  const addresses = (port ? [port] : [5173, 4173]).map((one) => `http://localhost:${one}/`);
  return Promise.any(addresses.map((address) => fetch(address).then(() => address))).catch(() => {
    throw new Error("Nothing runs there yet. Start it in another window: npm start, or npm run dev.");
  });
}

/** What pages show in place of what is still being loaded. */
const loading = '[aria-busy="true"], [aria-label="Loading"], .load-center';

async function settle(page, wait) {
  await page.waitForTimeout(wait);
  await page.waitForFunction((selector) => !document.querySelector(selector), loading, { timeout: 30_000 });
  // Charts draw themselves in.
  await page.waitForTimeout(1000);
}

/** A page that has come to rest at the path. The account "nobody" doesn't sign in. */
export async function visit(browser, address, { account, path = "/", wait = 1500, ...window }) {
  const page = await browser.newPage(window);
  const { width } = window.viewport;
  await page.context().addCookies([{ name: "KelvraEssentialCookies", value: "accept", url: address }]);
  page.on("pageerror", (error) => console.error(`${width}px page error: ${error.message}`));
  page.on("console", (message) => {
    if (message.type() === "error") console.error(`${width}px console: ${message.text()}`);
  });
  await page.goto(`${address}#${path}`);
  if (account !== "nobody") {
    await page.getByLabel("Email or Mobile").fill(`${account}@demo.kelvra.example`);
    await page.getByRole("button", { name: "Next" }).click();
    await page.getByLabel("Password", { exact: true }).fill("kelvra-demo");
    await page.getByRole("button", { name: "Login", exact: true }).click();
    await page.getByLabel("Email or Mobile").waitFor({ state: "detached" });
  }
  await settle(page, wait);
  return page;
}

export const phone = { width: 390, height: 844 };
export const desk = { width: 1440, height: 900 };
