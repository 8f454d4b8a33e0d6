// Chromium 90, which is about as old as the oldest web views that the application runs in.
import { chmodSync, existsSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { fileURLToPath } from "node:url";
import { brotliDecompressSync } from "node:zlib";
import { installPackages } from "./packages.mjs";

const folder = new URL("../tests/old-browser/", import.meta.url);
const program = fileURLToPath(new URL("node_modules/chromium", folder));
const packed = new URL("node_modules/chrome-aws-lambda/bin/chromium.br", folder);

/** It is there for the usual Linux machines only. */
export const hasOldBrowser = process.platform === "linux" && process.arch === "x64";

export function needOldBrowser() {
  if (!hasOldBrowser) return;
  installPackages(folder);
  if (existsSync(program)) return;
  // Under its name only once it is whole.
  const part = `${program}.part`;
  writeFileSync(part, brotliDecompressSync(readFileSync(packed)));
  chmodSync(part, 0o755);
  renameSync(part, program);
}

/** Present drivers no longer know it, so it brings one of its own time. */
export function launchOldBrowser() {
  needOldBrowser();
  const driver = createRequire(folder)("puppeteer-core");
  const args = ["--no-sandbox", "--no-zygote", "--disable-gpu", "--disable-dev-shm-usage"];
  return driver.launch({ executablePath: program, args });
}
