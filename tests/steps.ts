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

/** From now on a form can be left, and changed, as soon as it is sent: as if each save had hung for long. */
export const letGoAtOnce = (page: Page) =>
  page.evaluate(
    `const wait = setTimeout; setTimeout = (run, time) => wait(run, time === ${PATIENCE} ? 0 : time)`,
  );
