import fs from "node:fs";
import { fileURLToPath } from "node:url";
import { parseEnv } from "node:util";

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** The phone build, as `npm run build` makes it. */
export const built = here("../../dist/phone");

const demoSettings = Object.entries({
  ...parseEnv(fs.readFileSync(here("../../.env"), "utf8")),
  ...parseEnv(fs.readFileSync(here("../../.env.phone"), "utf8")),
});

/** What README.md asks of a phone build: an absolute address where the demo's settings have a path or nothing. */
function settingsFor(platform: string) {
  const isAddress = (name: string, value = "") =>
    name !== "APP_PLATFORM_WEB_HOST" && (value === "" || value.startsWith("/"));
  return new Map(
    demoSettings
      .filter(([name]) => name !== "APP_MOBILE")
      .map(([name, value]) => [name, isAddress(name, value) ? platform + value : value]),
  );
}

/**
 * A built script with the settings of a build for this platform. They stand in it as a table, so one build
 * serves every platform, whatever port it has found.
 */
export function withSettings(script: string, platform: string): string {
  const settings = settingsFor(platform);
  return script.replace(/\b(APP_\w+):(["'`]).*?\2/g, (found, name: string) =>
    settings.has(name) ? `${name}:${JSON.stringify(settings.get(name))}` : found,
  );
}
