import { readdirSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { build } from "vite";
import { beforeAll, expect, test } from "vitest";
import { desktop, newPage, phone, platform, useBrowser } from "./browser";

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));
const folder = here("../dist/kit");

// Vitest's own mode is not production: the libraries speak up when they are misused.
beforeAll(async () => {
  const output = { outDir: folder, minify: false };
  await build({ configFile: here("kit/vite.config.ts"), logLevel: "error", build: output });
});
useBrowser(folder);

const sections = readdirSync(here("kit/sections")).map((file) => file.replace(".tsx", ""));

/** Controls and pictures of which a screen reader could say only what kind they are. */
const nameless =
  /^ *- (?:button|checkbox|combobox|img|link|radio|searchbox|slider|spinbutton|switch|tab|textbox)(?! ").*/gm;

test.each([phone, desktop])("every piece of the kit at $width px", async (viewport) => {
  const page = await newPage({ viewport });
  const complaints: string[] = [];
  page.on("console", (message) => {
    // Nothing else has the list's props yet.
    if (message.type() === "error" && !message.text().includes("[antd: List]"))
      complaints.push(message.text());
  });
  await page.goto(platform.address);
  await page.locator(".kit-page").waitFor();
  await page.waitForTimeout(1000);
  expect(complaints).toEqual([]);
  expect(await page.locator(".kit-page > section").count()).toBe(sections.length);
  expect(await page.getByText("could not be shown").allTextContents()).toEqual([]);
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(viewport.width);
  for (const section of sections) {
    const shown = await page.locator(`#${section}`).ariaSnapshot();
    console.log(section, shown.match(nameless));
  }
});
