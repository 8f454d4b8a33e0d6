// Finds a browser of the Chromium family for the browser tests: BROWSER_PATH, then the
// usual names on PATH. When there is none, root on Debian gets the distribution's own, and
// everybody else a download that needs no root.
import { spawnSync } from "node:child_process";
import fs from "node:fs";
import path from "node:path";
import { chromium } from "playwright-core";

// The shell without a window of its own comes first: a page costs about half as much in it.
const names = [
  "chromium-headless-shell",
  "chromium",
  "chromium-browser",
  "google-chrome",
  "google-chrome-stable",
  "microsoft-edge",
];
const knownPlaces = [
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
  "C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe",
  // Each Windows brings this one.
  "C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe",
];

export function findBrowser() {
  if (process.env.BROWSER_PATH) return process.env.BROWSER_PATH;
  const folders = (process.env.PATH ?? "").split(path.delimiter);
  const places = names.flatMap((name) => folders.map((folder) => path.join(folder, name)));
  return [...places, ...knownPlaces, chromium.executablePath()].find((file) => fs.existsSync(file));
}

export function needBrowser() {
  let found = findBrowser();
  const mayInstall = process.getuid?.() === 0 && fs.existsSync("/usr/bin/apt-get");
  if (!found && mayInstall) {
    console.log("Installing a browser for the tests…");
    const install = "apt-get install -y -qq --no-install-recommends chromium-headless-shell fonts-liberation";
    spawnSync(`apt-get update -qq && ${install}`, {
      shell: true,
      stdio: ["ignore", "ignore", "inherit"],
      env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
    });
    found = findBrowser();
  }
  if (!found) {
    console.log("Downloading a browser for the tests…");
    const cwd = new URL("..", import.meta.url);
    // Root comes here on Ubuntu, which has no such package. A small one lacks the browser's libraries, too.
    const libraries = mayInstall ? "--with-deps" : "";
    const install = `npx playwright-core install --no-shell ${libraries} chromium`;
    spawnSync(install, { shell: true, stdio: "inherit", cwd });
    found = findBrowser();
  }
  if (!found) throw new Error("No Chromium or Chrome found: put one on PATH or set BROWSER_PATH.");
  return found;
}
