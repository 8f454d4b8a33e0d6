import type { Locator, Page } from "playwright-core";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { standing } from "./browser";

export const press = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole("button", { name, exact: true }).click();

/** Takes the first option that fits, and waits until the list has closed, so that the next one is the only one. */
export async function choose(within: Page | Locator, name: string | RegExp, option: string | RegExp = /./) {
  const select = within.getByRole("combobox", { name, exact: true });
  const page = select.page();
  await select.click();
  if (typeof option === "string" && (await select.isEditable())) await select.fill(option);
  const options = page.locator(`${standing(".ant-select-dropdown")} .ant-select-item-option`);
  await options.filter({ hasText: option }).first().click();
  await select.blur();
  await page.locator(".ant-select-dropdown:visible").waitFor({ state: "hidden" });
}

/** How far the page goes along with a finger that begins there and goes up by 200 px. */
export async function scrollFrom(place: Locator) {
  await place.evaluate((element) => element.scrollIntoView({ block: "center" }));
  const page = place.page();
  const { x, y, width, height } = (await place.boundingBox())!;
  const top = () => page.evaluate(() => scrollY);
  const before = await top();
  const finger = await page.context().newCDPSession(page);
  for (let moved = 0; moved <= 200; moved += 20) {
    await finger.send("Input.dispatchTouchEvent", {
      type: moved ? "touchMove" : "touchStart",
      touchPoints: [{ x: x + width / 2, y: y + height / 2 - moved }],
    });
  }
  await finger.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
  return (await top()) - before;
}

/** From now on a form can be left, and changed, as soon as it is sent: as if each save had hung for long. */
export const letGoAtOnce = (page: Page) =>
  page.evaluate(
    `const wait = setTimeout; setTimeout = (run, time) => wait(run, time === ${PATIENCE} ? 0 : time)`,
  );
