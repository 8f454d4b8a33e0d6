import { expect, test } from "vitest";
import { openAs, useBrowser } from "./browser";

useBrowser();

/** How light the picture is where the camera sees a dark stack as long as it looks straight ahead. */
function lightAtStack(video: HTMLVideoElement): number {
  const canvas = document.createElement("canvas");
  const [x, y] = [(311 / 640) * video.videoWidth, (160 / 360) * video.videoHeight];
  const drawing = canvas.getContext("2d")!;
  drawing.drawImage(video, x, y, 1, 1, 0, 0, 1, 1);
  return drawing.getImageData(0, 0, 1, 1).data[0]!;
}

test("a camera's stream plays, and turns with a press", async () => {
  const page = await openAs("generic", "/detailed-view?thing_id=30080009");
  const video = page.locator("video");
  await page.getByText("Connecting to the camera…").waitFor({ state: "detached" });
  await expect
    .poll(() => video.evaluate((element: HTMLVideoElement) => element.currentTime))
    .toBeGreaterThan(0.3);
  expect(await video.evaluate(lightAtStack)).toBeLessThan(140);

  await page.getByRole("button", { name: "Right", exact: true }).click();
  await expect.poll(() => video.evaluate(lightAtStack)).toBeGreaterThan(180);
});
