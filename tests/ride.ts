import type { Page } from "playwright-core";
import { standing } from "./browser";
import { press } from "./steps";

/** In a frame, nothing makes a press wait while the screen around it still opens: the press would be lost. */
export const atCheckout = (page: Page, name: string) =>
  page
    .locator(standing(".ant-drawer-content-wrapper"))
    .frameLocator("iframe")
    .getByRole("button", { name, exact: true })
    .click();

export const book = (page: Page) =>
  page.getByRole("article", { name: "Zip City" }).getByText("Book Now").click();

/** Opens the store's preview of a ride from 11:00 to 14:00. */
export async function chooseRide(page: Page, day: string) {
  const picker = page.locator(standing(".ant-picker-dropdown"));
  const closed = () => page.locator(".ant-picker-dropdown:visible").waitFor({ state: "detached" });
  for (const [end, hour] of [
    ["Pick up", "11:00"],
    ["Drop off", "14:00"],
  ]) {
    await page.getByLabel(`${end} date`).click();
    await picker.getByTitle(day).click();
    await closed();
    await page.getByLabel(`${end} time`).click();
    await picker.getByText(hour).click();
    await press(page, "OK");
    await closed();
  }
  await book(page);
}
