// Runs before every script and needs no package itself: installs what the lock file
// names when it has changed, and a browser when the script at hand needs one.
import { createHash } from "node:crypto";
import { execSync } from "node:child_process";
import { existsSync, readFileSync, writeFileSync } from "node:fs";

const root = new URL("..", import.meta.url);
const mark = new URL("node_modules/.ready", root);
const lock = createHash("sha256")
  .update(readFileSync(new URL("package-lock.json", root)))
  .digest("hex");

if (!existsSync(mark) || readFileSync(mark, "utf8") !== lock) {
  console.log("Installing packages…");
  execSync("npm ci --include=dev --no-audit --no-fund --loglevel=error", { cwd: root, stdio: "inherit" });
  writeFileSync(mark, lock);
}

if (process.argv[2] === "browser") {
  const { needBrowser } = await import("./browser.mjs");
  needBrowser();
}
