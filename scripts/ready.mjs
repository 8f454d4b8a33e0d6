// Runs first in every script: installs the packages when they have changed, and the browsers that the
// script at hand needs. "old-browser" is a download of its own, which only the tests wait for.
// It is no "prestart" and the like, as npm skips those for people who have set "ignore-scripts".
import { installPackages } from "./packages.mjs";

const [major, minor] = process.versions.node.split(".").map(Number);
// The packages also run on the last ones of 20.
const isNewEnough = major > 22 || (major === 22 && minor >= 13) || (major === 20 && minor >= 19);
if (!isNewEnough) {
  console.error(`This needs Node.js 22.13 or newer, and found ${process.version}.`);
  process.exit(1);
}

const needs = process.argv.slice(2);

installPackages(new URL("..", import.meta.url));

if (needs.includes("browser")) {
  const { needBrowser } = await import("./browser.mjs");
  needBrowser();
}
if (needs.includes("old-browser")) {
  const { needOldBrowser } = await import("./old-browser.mjs");
  needOldBrowser();
}
