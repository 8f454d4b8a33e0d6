import { expect, test } from "vitest";
import { desktop, openAs, useBrowser } from "./browser";

useBrowser();

test("thing, parameter and range are in the address, and going back returns to where one was", async () => {
  const page = await openAs("generic", "/detailed-view?from=panel&thing_id=30080011");
  const title = page.getByRole("heading", { level: 1 });
  const graph = page.locator(".parameter-graph");
  await graph.getByRole("heading", { name: /Temperature/ }).waitFor();
  const storage = await title.textContent();

  await graph.getByRole("button", { name: "Last 7 days" }).click();
  await page.waitForURL(/selected_param=temperature&time_duration=last_7_days/);
  await page.getByRole("button", { name: "Other things" }).click();
  await page.getByPlaceholder("Search Thing").fill("truck 2");
  await page
    .getByRole("button", { name: /Truck 2/ })
    .first()
    .click();
  await graph.getByRole("heading", { name: /Speed/ }).waitFor();
  expect(await title.textContent()).toContain("Truck 2");
  expect(page.url()).toContain("?from=panel&");
  expect(page.url()).toContain("time_duration=last_7_days");

  await page.goBack();
  await graph.getByRole("heading", { name: /Temperature/ }).waitFor();
  expect(await title.textContent()).toBe(storage);
  await page.goBack();
  await page.waitForURL(/thing_id=30080011&selected_param=temperature&time_duration=last_24_hrs/);
});

test("who looks closer at one graph of a station sees the same time in the other", async () => {
  const page = await openAs("generic", "/detailed-view?thing_id=30080001", { viewport: desktop });
  const plots = page.locator(".parameter-graph .highcharts-plot-background");
  const axes = page.locator(".parameter-graph .highcharts-xaxis-labels");
  const timesOf = async (graph: number) => (await axes.nth(graph).locator("text").allTextContents()).sort();
  await plots.nth(1).waitFor();
  const whole = await timesOf(0);

  const { x, y } = (await plots.nth(0).boundingBox())!;
  await page.mouse.move(x + 300, y + 50);
  await page.mouse.down();
  await page.mouse.move(x + 420, y + 50, { steps: 5 });
  await page.mouse.up();
  await expect.poll(() => timesOf(0)).not.toEqual(whole);
  expect(await timesOf(1)).toEqual(await timesOf(0));

  await page.locator(".highcharts-reset-zoom").click();
  await expect.poll(() => timesOf(0)).toEqual(whole);
  expect(await timesOf(1)).toEqual(whole);
});
