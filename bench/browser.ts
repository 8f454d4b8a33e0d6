import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { fileURLToPath } from "node:url";
import { chromium, type Page } from "playwright-core";
import { build, type Rollup } from "vite";
// @ts-expect-error a plain script, shared with the install step
import { needBrowser } from "../scripts/browser.mjs";

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

async function buildAndOpen(file: string) {
  const { output } = (await build({
    configFile: here("../vite.config.ts"),
    mode: "demo",
    logLevel: "warn",
    build: {
      write: false,
      manifest: false,
      rolldownOptions: { input: here(file), output: { codeSplitting: false } },
    },
  })) as Rollup.RollupOutput;
  const browser = await chromium.launch({ executablePath: needBrowser() as string });
  return { output, page: await browser.newPage() };
}

/** A page that runs one of this folder's files, built as the application is. Ends with the process. */
export async function openPage(file: string): Promise<Page> {
  const { output, page } = await buildAndOpen(file);
  for (const part of output) {
    if (part.type === "chunk") await page.addScriptTag({ type: "module", content: part.code });
    else if (part.fileName.endsWith(".css")) await page.addStyleTag({ content: String(part.source) });
  }
  return page;
}

/** The same for a file that starts workers: they need an address to be loaded from. */
export async function openServedPage(file: string): Promise<Page> {
  const { output, page } = await buildAndOpen(file);
  const server = createServer(({ url }, response) => {
    const part = output.find(({ fileName }) => url === `/${fileName}`);
    response.setHeader("content-type", part ? "text/javascript" : "text/html");
    if (part) response.end(part.type === "chunk" ? part.code : part.source);
    else response.end(`<script type="module" src="/${output[0].fileName}"></script>`);
  });
  await once(server.listen(0, "127.0.0.1"), "listening");
  await page.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
  return page;
}
