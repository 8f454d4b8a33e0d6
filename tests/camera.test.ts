import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";
import { openPhone } from "./phone";
import { press } from "./steps";

useBrowser();

/** How light the picture is along a line through stack and buildings, where nothing moves but the camera. */
function lightAcross(video: HTMLVideoElement): number[] {
  const canvas = document.createElement("canvas");
  [canvas.width, canvas.height] = [64, 1];
  const drawing = canvas.getContext("2d")!;
  drawing.drawImage(video, 0, (160 / 360) * video.videoHeight, video.videoWidth, 1, 0, 0, 64, 1);
  return [...drawing.getImageData(0, 0, 64, 1).data].filter((_, place) => place % 4 === 0);
}

async function film(page: Page) {
  const video = page.locator("video");
  await page.getByText("Connecting to the camera…").waitFor({ state: "detached" });
  await expect
    .poll(() => video.evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(0.3);
  return () => video.evaluate(lightAcross);
}

/** How far it turns depends on how busy the machine is. */
async function turns(page: Page, way: string) {
  const look = await film(page);
  const before = await look();
  const changedPlaces = async () =>
    (await look()).filter((light, place) => Math.abs(light - before[place]!) > 30).length;
  expect(await changedPlaces()).toBe(0);
  await press(page, way);
  await expect.poll(changedPlaces).toBeGreaterThan(3);
}

test("a camera's stream plays, and turns with a press, in a browser as on a phone", async () => {
  const path = "/detailed-view?thing_id=30080009";
  await turns(await openAs("generic", path), "Right");
  const { page, phone } = await openPhone("generic", path);
  await turns(page, "Left");

  // Nobody watches it on a phone that is put away for more than a moment.
  const putAway = async () => {
    phone.happen("pause");
    await page.waitForFunction("document.hidden");
    await page.evaluate("{ const now = Date.now; Date.now = () => now() + 30_000 }");
  };
  await putAway();
  const comesBack = page.waitForEvent("websocket", (socket) => socket.url().includes("ip_camera"));
  phone.happen("resume");
  const stream = await comesBack;
  await film(page);
  await Promise.all([stream.waitForEvent("close"), putAway()]);
});

test("a film whose line has died without a word begins anew", async () => {
  const page = await openAs("generic", "/panel-view");
  let lines = 0;
  let isDead = false;
  await page.routeWebSocket(/ip_camera/, (line) => {
    lines += 1;
    line.connectToServer().onMessage((piece) => isDead || line.send(piece));
  });
  await page.clock.install();
  await page.evaluate(() => (location.hash = "/detailed-view?thing_id=30080009"));
  await film(page);
  isDead = true;
  await expect
    .poll(async () => {
      await page.clock.fastForward(60_000);
      return lines;
    })
    .toBe(2);
});

test("on a phone that saves its battery, the first picture waits for a press", async () => {
  const page = await openAs("generic", "/panel-view");
  await page.evaluate(() => {
    // Such a phone plays nothing by itself.
    const refuse = ({ target }: Event) => (target as Element).removeAttribute("autoplay");
    document.addEventListener("loadstart", refuse, true);
    location.hash = "/detailed-view?thing_id=30080009";
  });
  const video = page.locator("video");
  await video.waitFor();
  await page.locator("video + output").waitFor({ state: "detached" });
  expect(await video.evaluate((element: HTMLVideoElement) => element.paused)).toBe(true);
});
