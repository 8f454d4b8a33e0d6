import { execFileSync } from "node:child_process";
import { fileURLToPath } from "node:url";
import { startPlatform } from "@demo/server";

const root = fileURLToPath(new URL("..", import.meta.url));
let isBuilt = false;

/** A demo platform of its own, with the application as its code is now. */
export function startBuilt() {
  const build = ["node_modules/tsx/dist/cli.mjs", "scripts/build.ts", "demo/web"];
  if (!isBuilt) execFileSync(process.execPath, build, { cwd: root, stdio: "ignore" });
  isBuilt = true;
  return startPlatform();
}
