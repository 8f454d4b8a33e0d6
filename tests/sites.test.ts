import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";

useBrowser();

test("a territory opens into its sites, and a generator's pop-up compares five parameters", async () => {
  const page = await openAs("sites", "/");
  const section = page.getByRole("region", { name: "Territories and sites" });
  const column = (place: number) =>
    section.locator(`.ant-table-row td:nth-child(${place})`).allTextContents();
  await expect.poll(() => column(1), { timeout: 40_000 }).toEqual(["All Sites"]);
  // The menu's entry leads here, and must be no step of its own.
  expect(page.url()).toMatch(/#\/dashboard$/);
  const [allThings] = await column(2);
  // What is still loading above grows, and would carry the list away under the press.
  await expect.poll(() => page.locator(".ant-skeleton").count(), { timeout: 40_000 }).toBe(0);

  const chosen = section.getByText("Brightwater Stores / All Sites");
  const offered = page.locator(".ant-select-tree").getByText("All Sites");
  const choose = async () => {
    if (!(await offered.isVisible())) await section.getByRole("combobox", { name: "Territory" }).click();
    await offered.click();
    await chosen.waitFor({ timeout: 5000 });
  };
  // On a busy machine the page still moves when the list is there, and a press may miss it.
  await choose().catch(choose);
  expect(await column(1)).toEqual(["Whitefield (4102)", "Koramangala (4117)"]);
  expect((await column(2)).reduce((sum, things) => sum + Number(things), 0)).toBe(Number(allThings));
  await section.getByText("Machine Metrics").click();
  await section
    .getByRole("cell", { name: /[1-9][\d.]* Hrs/ })
    .first()
    .waitFor();

  await page.evaluate(`location.hash = "/site-panel-view"`);
  const voltage = page.getByRole("button", { name: /Voltage$/ }).first();
  await voltage.click();
  const search = page.getByPlaceholder("Search here");
  await search.fill("freezer");
  await page.getByRole("heading", { name: "Energy Meter" }).first().waitFor({ state: "detached" });
  await search.fill("");
  await expect.poll(() => voltage.getAttribute("aria-pressed")).toBe("true");

  await search.fill("dg");
  await page.getByText(/^Showing 1 of \d+ things$/).waitFor();
  await page.getByRole("button", { name: /^Trends of/ }).click();
  const popUp = page.getByRole("dialog");
  await popUp.getByText("Average").waitFor();

  const boxes = popUp.getByRole("checkbox");
  for (const place of [1, 2, 3, 4]) await boxes.nth(place).check();
  await expect.poll(() => popUp.locator(".highcharts-legend-item").count()).toBe(5);
  expect(await popUp.getByText("Average").count()).toBe(0);
  expect(await boxes.nth(5).isDisabled()).toBe(true);
  await boxes.first().uncheck();
  expect(await boxes.nth(5).isDisabled()).toBe(false);
});
