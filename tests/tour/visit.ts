import type { Page, Request } from "playwright-core";
import { platform } from "../browser";
import { refusing } from "./refusals";
import type { Stop } from "./stops";
import { inWindowOf, PATIENCE } from "./windows";

type Viewport = { width: number; height: number };

export interface Visit {
  page: Page;
  errors: string[];
  /** Waits until nothing is on its way and no loader stands; tells whether that came. */
  rest(): Promise<boolean>;
}

const loaders = '[aria-busy="true"], output[aria-label="Loading"], .load-center, .ant-skeleton-active';

/** One reply often leads to the next request, so one calm look is not enough. */
const CALM_LOOKS = 3;

function watch(page: Page): Visit {
  const errors: string[] = [];
  const underWay = new Set<Request>();
  page.on("pageerror", (error) => errors.push(error.message));
  page.on("request", (request) => {
    const isAwaited = ["fetch", "script", "stylesheet"].includes(request.resourceType());
    if (isAwaited && !request.url().includes(".worker")) underWay.add(request);
  });
  page.on("requestfinished", (request) => underWay.delete(request));
  page.on("requestfailed", (request) => underWay.delete(request));

  // What is out of sight may wait with its data until somebody scrolls there.
  const showsLoader = () =>
    page.evaluate(async (selector) => {
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn, 100)));
      return [...document.querySelectorAll(selector)].some((loader) => {
        const { top, left, height } = loader.getBoundingClientRect();
        return height > 0 && top < innerHeight && left < innerWidth;
      });
    }, loaders);

  async function rest() {
    const end = Date.now() + PATIENCE;
    let calm = 0;
    while (calm < CALM_LOOKS && Date.now() < end) {
      calm = (await showsLoader()) || underWay.size > 0 ? 0 : calm + 1;
    }
    return calm === CALM_LOOKS;
  }
  return { page, errors, rest };
}

/** Opens a stop as somebody would who comes back to the application at its address. */
export function visit<Result>(
  { account, address, allows }: Stop,
  { viewport, isRefused = false }: { viewport: Viewport; isRefused?: boolean },
  look: (visit: Visit) => Promise<Result>,
): Promise<Result> {
  return inWindowOf(account, async (page) => {
    await page.setViewportSize(viewport);
    if (isRefused) await page.setExtraHTTPHeaders(refusing(allows));
    const watched = watch(page);
    await page.goto(`${platform.address}#${address}`);
    // Until the first page is there, a moment without a loader means nothing.
    await page.locator("main, [role=alert]").first().waitFor();
    const result = await look(watched);
    for (const name of ["pageerror", "request", "requestfinished", "requestfailed"])
      page.removeAllListeners(name);
    return result;
  });
}
