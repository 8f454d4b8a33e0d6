import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";

useBrowser();

const TANKER = 30080025;

test("a past trip shows its way on the map, and the places that it came by", async () => {
  const page = await openAs("generic", `/map-view?thing_id=${TANKER}`);
  await page.getByRole("button", { name: "Route" }).click();
  const drawer = page.getByRole("region", { name: /^Trips of/ });
  const stops = drawer.getByRole("list", { name: "Route" }).getByRole("listitem");
  const line = page.locator(".leaflet-overlay-pane path").first();
  await stops.first().waitFor();
  const newest = await line.getAttribute("d");

  await drawer.getByRole("combobox", { name: "Trip" }).click();
  const choice = page.getByTitle(/^Trip \d+ \(/).first();
  const [start, end] = (await choice.getAttribute("title"))!.match(/\d\d:\d\d/g)!;
  await choice.click();
  const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3));
  const minutesFrom = async (stop: typeof stops, time: string) =>
    Math.abs(minutesOf(await stop.locator("time").innerText()) - minutesOf(time));
  await expect.poll(() => minutesFrom(stops.first(), start), { timeout: 20_000 }).toBeLessThanOrEqual(5);
  expect(await minutesFrom(stops.last(), end!)).toBeLessThanOrEqual(5);
  expect(await stops.first().innerText()).toContain("Maharashtra");
  expect(await drawer.innerText()).toMatch(/\d+\.\d\d km\/hr/);
  expect(await line.getAttribute("d")).not.toBe(newest);
  await page.getByTitle("End of the trip").waitFor();

  await drawer.getByRole("button", { name: "Close the trip" }).click();
  await line.waitFor({ state: "detached" });
  await page.getByRole("heading", { name: "External Fuel Tank" }).waitFor();
});

test("on a tablet, a trip's stops stand beside its map", async () => {
  const page = await openAs("generic", `/tanker-truck/map-view?thing_id=${TANKER}`, {
    viewport: { width: 768, height: 1024 },
  });
  await page.getByRole("tab", { name: "Trip" }).click();
  const stops = (await page.getByRole("region", { name: /^Trips of/ }).boundingBox())!;
  const map = (await page.getByRole("region", { name: "Map", exact: true }).boundingBox())!;
  expect([map.x + map.width, map.y]).toEqual([stops.x, stops.y]);
});
