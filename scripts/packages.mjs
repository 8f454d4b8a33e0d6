import { createHash } from "node:crypto";
import { execSync } from "node:child_process";
import { existsSync, readFileSync, writeFileSync } from "node:fs";

/** Installs what the folder's lock file names, when it or the system has changed. Needs no package itself. */
export function installPackages(folder) {
  const mark = new URL("node_modules/.ready", folder);
  // Some packages are programs: a Mac's don't run in a container that shares the folder.
  const lock = createHash("sha256")
    .update(readFileSync(new URL("package-lock.json", folder)))
    .update(process.platform + process.arch)
    .digest("hex");
  if (existsSync(mark) && readFileSync(mark, "utf8") === lock) return;
  console.log("Installing packages…");
  // After Ctrl+C npm still takes away what it has brought. A next start has to wait for that, or it loses its own.
  process.on("SIGINT", () => {});
  execSync("npm ci --no-audit --no-fund --loglevel=error", { cwd: folder, stdio: "inherit" });
  writeFileSync(mark, lock);
}
