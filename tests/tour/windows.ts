import type { BrowserContext, Page } from "playwright-core";
import { newContext, platform, signIn, storeSignIn } from "../browser";

/** Only what never comes is a fault, however busy the machine is. */
export const PATIENCE = Number(process.env["TOUR_PATIENCE"] ?? 90) * 1000;

/** A new window costs more than a page in it, and a used one has the application's code at hand. */
const idle: Page[] = [];

/** Of the application's origin, but without the application: here nobody else writes to the storage. */
const leave = (page: Page) => page.goto(`${platform.address}images/kelvra-logo.svg`);

async function newWindow(): Promise<Page> {
  const context = await newContext();
  context.setDefaultTimeout(PATIENCE);
  const page = await context.newPage();
  await leave(page);
  return page;
}

/** Lends a window in which nothing is stored. One whose work has failed is not used again. */
async function inWindow<Result>(work: (page: Page) => Promise<Result>): Promise<Result> {
  const page = idle.pop() ?? (await newWindow());
  try {
    const result = await work(page);
    await leave(page);
    await page.setExtraHTTPHeaders({});
    await page.context().clearCookies();
    await page.evaluate(() => [localStorage, sessionStorage].forEach((storage) => storage.clear()));
    idle.push(page);
    return result;
  } catch (error) {
    await page.context().close();
    throw error;
  }
}

interface Session {
  cookies: Awaited<ReturnType<BrowserContext["cookies"]>>;
  stored: Record<string, string>;
}

const signInAs = (account: string) =>
  inWindow(async (page): Promise<Session> => {
    if (account === "rider") return { cookies: [], stored: storeSignIn() };
    await page
      .context()
      .addCookies([{ name: "KelvraEssentialCookies", value: "accept", url: platform.address }]);
    await page.goto(`${platform.address}#/more`);
    await signIn(page, account);
    await page.getByLabel("Email or Mobile").waitFor({ state: "detached" });
    return {
      cookies: await page.context().cookies(),
      stored: await page.evaluate(() => ({ ...localStorage })),
    };
  });

const sessions = new Map<string, Promise<Session>>();

/** Lends a window that knows nothing but the account's sign-in, which is made once. */
export async function inWindowOf<Result>(
  account: string,
  work: (page: Page) => Promise<Result>,
): Promise<Result> {
  if (!sessions.has(account)) sessions.set(account, signInAs(account));
  const { cookies, stored } = await sessions.get(account)!;
  return inWindow(async (page) => {
    await page.context().addCookies(cookies);
    await page.evaluate((items) => void Object.assign(localStorage, items), stored);
    return work(page);
  });
}
