import { setTimeout as pause } from "node:timers/promises";
import { chromium, type BrowserContext } from "playwright-core";
import { DEMO_PASSWORD } from "@demo/accounts";
// @ts-expect-error a plain script, shared with the install step
import { needBrowser } from "../scripts/browser.mjs";
import type { TakenFigure } from "./measure";
import { startBuilt } from "./platform";

interface Way {
  /** Requests that wait for one another count one by one, those sent side by side as one. */
  rounds: number;
  files: number;
  /** What came over the network, in kB. */
  size: number;
}

const phone = { width: 390, height: 844 };

/** A page whose requests can be held: all that wait are let go together, until the first figures stand. */
async function openHeld(context: BrowserContext) {
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  let held: (() => Promise<unknown>)[] | undefined;
  const underway = new Set<string>();
  const way: Way = { rounds: 0, files: 0, size: 0 };
  session.on("Fetch.requestPaused", ({ requestId, networkId, request, resourceType }) => {
    const send = () => {
      underway.add(networkId!);
      return session.send("Fetch.continueRequest", { requestId });
    };
    if (!held) return void send();
    // Nothing stands beside the document, and until it comes the browser answers no question about the page.
    if (resourceType === "Document") {
      way.rounds += 1;
      return void send();
    }
    held.push(send);
    if (request.url.includes("/assets/")) way.files += 1;
  });
  session.on("Network.loadingFailed", ({ requestId }) => underway.delete(requestId));
  session.on("Network.loadingFinished", ({ requestId, encodedDataLength }) => {
    underway.delete(requestId);
    if (held) way.size += encodedDataLength / 1000;
  });
  await session.send("Network.enable");
  await session.send("Fetch.enable", { patterns: [{ urlPattern: "*" }] });

  /** All replies are there, and the page has asked for everything that it now can ask for. */
  async function rest() {
    for (let still = 0, before = 0; still < 5; still++) {
      await pause(50);
      // Answers only when no script is at work; not at all where the page just gives way to the next.
      await page.evaluate("0").catch(() => (still = 0));
      if (held!.length !== before || underway.size > 0) still = 0;
      before = held!.length;
    }
  }

  /** What `start` waits for may be held, so nobody waits for it. */
  async function follow(start: () => Promise<unknown>): Promise<Way> {
    held = [];
    start().catch(() => undefined);
    while (way.rounds + held.length === 0) await pause(10);
    const figures = page.getByText("All Things");
    for (;;) {
      await rest();
      if (await figures.isVisible()) return way;
      if (held.length === 0) throw new Error("The page asks for nothing more and shows no figures.");
      const round = held;
      held = [];
      way.rounds += 1;
      await Promise.all(round.map((send) => send()));
    }
  }
  return { page, follow };
}

interface Ways {
  signIn: Way;
  /** By somebody who has been here before: the files lie in the browser's store. */
  nextStart: Way;
}

async function takeWays(): Promise<Ways> {
  const platform = await startBuilt();
  const browser = await chromium.launch({ executablePath: needBrowser() as string });
  const context = await browser.newContext({ viewport: phone });
  const first = await openHeld(context);
  await first.page.goto(platform.address);
  await first.page.getByLabel("Email or Mobile").fill("generators@demo.kelvra.example");
  await first.page.getByRole("button", { name: "Next" }).click();
  await first.page.getByLabel("Password", { exact: true }).fill(DEMO_PASSWORD);
  await first.page.waitForLoadState("networkidle");
  const signIn = await first.follow(() =>
    first.page.getByRole("button", { name: "Login", exact: true }).click(),
  );
  await first.page.close();
  const next = await openHeld(context);
  const nextStart = await next.follow(() => next.page.goto(platform.address));
  await browser.close();
  await platform.close();
  return { signIn, nextStart };
}

let ways: Promise<Ways> | undefined;

const figure = (name: string, atMost: number, of: (ways: Ways) => number): TakenFigure => ({
  name: `${name} to the first figures`,
  atMost,
  take: async () => ({ ratio: of(await (ways ??= takeWays())) }),
});

export default [
  figure('rounds of requests from "Login"', 3, ({ signIn }) => signIn.rounds),
  figure('files from "Login"', 50, ({ signIn }) => signIn.files),
  figure('kB from "Login"', 140, ({ signIn }) => signIn.size),
  figure("rounds of requests from a reload", 5, ({ nextStart }) => nextStart.rounds),
  figure("files from a reload", 60, ({ nextStart }) => nextStart.files),
  figure("kB from a reload", 30, ({ nextStart }) => nextStart.size),
];
