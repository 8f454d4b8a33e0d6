import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";
import { openPhone } from "./phone";
import { press } from "./steps";

useBrowser();

/** How light the picture is where the camera sees a dark stack as long as it looks straight ahead. */
function lightAtStack(video: HTMLVideoElement): number {
  const canvas = document.createElement("canvas");
  const [x, y] = [(311 / 640) * video.videoWidth, (160 / 360) * video.videoHeight];
  const drawing = canvas.getContext("2d")!;
  drawing.drawImage(video, x, y, 1, 1, 0, 0, 1, 1);
  return drawing.getImageData(0, 0, 1, 1).data[0]!;
}

async function film(page: Page) {
  const video = page.locator("video");
  await page.getByText("Connecting to the camera…").waitFor({ state: "detached" });
  await expect
    .poll(() => video.evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(0.3);
  return { light: () => video.evaluate(lightAtStack) };
}

test("a camera's stream plays, and turns with a press, in a browser as on a phone", async () => {
  const path = "/detailed-view?thing_id=30080009";
  const page = await openAs("generic", path);
  const seen = await film(page);
  expect(await seen.light()).toBeLessThan(140);
  await press(page, "Right");
  await expect.poll(seen.light).toBeGreaterThan(180);

  const { page: phone } = await openPhone("generic", path);
  const seenByPhone = await film(phone);
  expect(await seenByPhone.light()).toBeGreaterThan(180);
  await press(phone, "Left");
  await expect.poll(seenByPhone.light).toBeLessThan(140);
});
