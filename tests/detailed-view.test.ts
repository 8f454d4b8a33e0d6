import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

async function chooseThing(page: Page, name: string) {
  await page.getByRole("button", { name: "Other things" }).click();
  await page.getByPlaceholder("Search Thing").fill(name);
  await page.getByRole("list", { name: "Things" }).getByRole("button").first().click();
  await page.getByRole("heading", { level: 1, name }).waitFor();
  // Until the drawer has slid away it lies over the page.
  await page.getByPlaceholder("Search Thing").waitFor({ state: "detached" });
}

test("thing, parameter and range are in the address, and going back returns to where one was", async () => {
  const page = await openAs("generic", "/detailed-view?from=panel", { viewport: desktop });
  const graph = page.locator(".parameter-graph");
  const shows = (name: RegExp) => graph.getByRole("heading", { name }).waitFor();
  await chooseThing(page, "Cold Storage 1");
  await shows(/Temperature/);
  const storage = /thing_id=\d+&selected_param=temperature&time_duration=/.exec(page.url())![0];

  await graph.getByRole("button", { name: "Last 7 days" }).click();
  await page.waitForURL((url) => url.href.endsWith(`${storage}last_7_days`));
  await chooseThing(page, "Truck 1");
  await shows(/Speed/);
  expect(page.url()).toMatch(/\?from=panel&thing_id=\d+&selected_param=speed&time_duration=last_7_days$/);

  await page.goBack();
  await shows(/Temperature/);
  await page.getByRole("heading", { level: 1, name: "Cold Storage 1" }).waitFor();
  await page.goBack();
  await page.waitForURL((url) => url.href.endsWith(`${storage}last_24_hrs`));
});

test("who looks closer at one graph of a station sees the same time in the other", async () => {
  // A day that is over: no reading moves its axes while they are compared.
  const page = await openAs("generic", "/detailed-view?time_duration=yesterday", { viewport: desktop });
  await chooseThing(page, "Stack 1");
  const plots = page.locator(".parameter-graph .highcharts-plot-background");
  const axes = page.locator(".parameter-graph .highcharts-xaxis-labels");
  const timesOf = async (graph: number) => (await axes.nth(graph).locator("text").allTextContents()).sort();
  await plots.nth(1).waitFor();
  // The averages end before the readings do, so each graph has a whole of its own.
  const [readings, averages] = [await timesOf(0), await timesOf(1)];

  const { x, y } = (await plots.nth(0).boundingBox())!;
  await page.mouse.move(x + 300, y + 50);
  await page.mouse.down();
  await page.mouse.move(x + 420, y + 50, { steps: 5 });
  await page.mouse.up();
  await expect.poll(() => timesOf(0)).not.toEqual(readings);
  await expect.poll(async () => (await timesOf(1)).join() === (await timesOf(0)).join()).toBe(true);

  await page.locator(".highcharts-reset-zoom").click();
  await expect.poll(() => timesOf(0)).toEqual(readings);
  await expect.poll(() => timesOf(1)).toEqual(averages);
});

test.each([
  ["faults", "/detailed-view", ".generator-faults ul"],
  ["machines", "/dashboard/?type=offline", ".machines-list .long-list"],
])("a list of few %s has nothing to scroll, and doesn't hold the page", async (_, path, place) => {
  const page = await openAs("generators", path, { viewport: desktop });
  const list = page.locator(place);
  await list.getByRole("listitem").first().waitFor();
  expect(await list.evaluate((one) => one.scrollHeight - one.clientHeight)).toBe(0);
  const scrolled = () => page.evaluate(() => window.scrollY);
  await list.hover();
  const before = await scrolled();
  await page.mouse.wheel(0, before > 0 ? -100 : 100);
  await expect.poll(scrolled).not.toBe(before);
});
