import { expect, test } from "vitest";
import { useBrowser } from "./browser";
import { openPhone } from "./phone";

useBrowser();

test.each(["android", "ios"] as const)("people sign in on %s and see their machines", async (platform) => {
  const { page } = await openPhone("generators", "/panel-view", { platform });
  await page.locator(".panel-card").first().waitFor();
  expect(await page.locator("body").getAttribute("class")).toContain(platform);
  expect(await page.evaluate(() => document.cookie)).not.toContain("PHPSESSID");
});
