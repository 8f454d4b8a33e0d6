import { fileURLToPath } from "node:url";
import { chromium } from "playwright-core";
import { build, type Rollup } from "vite";
import { needBrowser } from "../scripts/browser.mjs";
import type { Figure } from "./measure";

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

const { output } = (await build({
  configFile: here("../vite.config.ts"),
  logLevel: "warn",
  build: {
    write: false,
    manifest: false,
    rolldownOptions: { input: here("kit/page.tsx"), output: { codeSplitting: false } },
  },
})) as Rollup.RollupOutput;

// Ends with the process.
const browser = await chromium.launch({ executablePath: needBrowser() });
const page = await browser.newPage();
await page.addScriptTag({ type: "module", content: output[0].code });

export default [
  {
    name: "drawing a chart of 100,000 points against the bare library",
    work: () => page.evaluate("drawn.kit()"),
    against: () => page.evaluate("drawn.library()"),
    atMost: 1 / 3,
  },
] satisfies Figure[];
