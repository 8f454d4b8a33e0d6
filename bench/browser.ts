import { fileURLToPath } from "node:url";
import { chromium, type Page } from "playwright-core";
import { build, type Rollup } from "vite";
// @ts-expect-error a plain script, shared with the install step
import { needBrowser } from "../scripts/browser.mjs";

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** A page that runs one of this folder's files, built as the application is. Ends with the process. */
export async function openPage(file: string): Promise<Page> {
  const { output } = (await build({
    configFile: here("../vite.config.ts"),
    logLevel: "warn",
    build: {
      write: false,
      manifest: false,
      rolldownOptions: { input: here(file), output: { codeSplitting: false } },
    },
  })) as Rollup.RollupOutput;
  const browser = await chromium.launch({ executablePath: needBrowser() as string });
  const page = await browser.newPage();
  for (const part of output) {
    if (part.type === "chunk") await page.addScriptTag({ type: "module", content: part.code });
    else if (part.fileName.endsWith(".css")) await page.addStyleTag({ content: String(part.source) });
  }
  return page;
}
