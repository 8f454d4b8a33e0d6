import axe from "axe-core";
import type { Page } from "playwright-core";

/* Each of these looks at an open page and says in words what is wrong with it. */

export function sidewaysOverflow(page: Page): Promise<string[]> {
  return page.evaluate(() =>
    [document.documentElement, ...document.querySelectorAll("main")]
      .filter((box) => box.scrollWidth > box.clientWidth + 1)
      .map((box) => `<${box.localName}> overflows sideways by ${box.scrollWidth - box.clientWidth} px`),
  );
}

export async function brokenTexts(page: Page): Promise<string[]> {
  const text = await page.locator("body").innerText();
  const found = text.match(/.{0,30}(?:NaN|\bundefined|Invalid Date|\[object Object\]).{0,30}/g);
  return [...new Set(found)].map((line) => `shows "${line}"`);
}

export async function barriers(page: Page): Promise<string[]> {
  await page.evaluate(axe.source);
  return page.evaluate(async () => {
    // What is still fading in has less contrast than it will have.
    for (const animation of document.getAnimations()) {
      if (animation.effect?.getComputedTiming().endTime !== Infinity) animation.finish();
    }
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run({
      resultTypes: ["violations"],
      preload: false,
      iframes: false,
      selectors: false,
      // Its findings are never serious, and it takes longest but for the contrasts.
      rules: { region: { enabled: false }, "label-content-name-mismatch": { enabled: true } },
    });
    return violations
      .filter(({ impact }) => impact === "serious" || impact === "critical")
      .map(({ id, nodes }) => {
        const { html, failureSummary = "" } = nodes[0]!;
        return `${id} (${nodes.length}×): ${html.slice(0, 200)} ${failureSummary.split("\n")[1]?.trim()}`;
      });
  });
}

/** The keys of the pages that stand in the window: a page in the views hub makes two. */
export const shownPages = (page: Page) =>
  page.evaluate(() => document.body.dataset["pages"]?.split(" ") ?? []);
