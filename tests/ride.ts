import type { Page } from "playwright-core";
import { standing } from "./browser";
import { press } from "./steps";

export const atCheckout = (page: Page, name: string) =>
  page.frameLocator("iframe").getByRole("button", { name, exact: true }).click();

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
