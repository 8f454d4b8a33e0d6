import { readdirSync, readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { readSheet } from "read-excel-file/node";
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
  /^ *- (?:button|checkbox|combobox|img|link|radio|searchbox|slider|spinbutton|switch|tab|textbox)\b(?! ").*/gm;

test.each([phone, desktop])("every piece of the kit at $width px", { timeout: 180_000 }, async (viewport) => {
  const page = await newPage({ viewport });
  const complaints: string[] = [];
  page.on("console", (message) => {
    // The control kit has no other list yet that takes the same props.
    if (message.type() === "error" && !message.text().includes("[antd: List]"))
      complaints.push(message.text());
  });
  await page.goto(platform.address);
  for (const section of sections) {
    const shown = await page.locator(`#${section}`).ariaSnapshot({ timeout: 60_000 });
    // Alone a control has no name: it gets one from its page.
    const unnamed = section === "bare" ? null : shown.match(nameless);
    expect({ section, unnamed }).toEqual({ section, unnamed: null });
    expect(shown).not.toContain("could not be shown");
  }
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(viewport.width);
  expect(complaints).toEqual([]);
});

test("a report becomes a document, a workbook and a text", async () => {
  const page = await newPage();
  await page.goto(`${platform.address}?only=reports`);
  const exported = async (format: string) => {
    const download = page.waitForEvent("download");
    await page.getByRole("button", { name: `Export ${format}` }).click();
    return readFileSync(await (await download).path());
  };
  expect((await exported("PDF")).toString("latin1")).toMatch(/^%PDF-[\s\S]+\/Count 5\b/);
  expect((await exported("CSV")).toString()).toContain('"01 Mar, 07:00","7.12","NA","9.12"');
  const rows = await readSheet(await exported("XLSX"));
  expect(rows.filter(([first]) => first === "01 Mar, 07:00")[0]!.slice(1, 4)).toEqual([7.12, "NA", 9.12]);
});
