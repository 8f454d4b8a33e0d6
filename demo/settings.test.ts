/*
 * Resolves the project's real Vite configuration as a build would and checks which settings reach
 * the bundle. The demo must keep its own sign-in key even when the environment offers another, a
 * release must take the environment's, and a build that lacks a required setting must fail.
 */
import { fileURLToPath } from "node:url";
import { resolveConfig } from "vite";
import { expect, test, vi } from "vitest";
import { demoSettings } from "./settings";

const configFile = fileURLToPath(new URL("../vite.config.ts", import.meta.url));
const configOf = (mode: string) => resolveConfig({ configFile, mode }, "build", mode);

test.each([
  ["a demo with its own settings", "demo", demoSettings.APP_SIGN_IN_API_KEY],
  ["a release with the deployment's", "production", "real"],
])("builds %s, and with nothing else from the environment", async (_, mode, key) => {
  vi.stubEnv("APP_SIGN_IN_API_KEY", "real");
  vi.stubEnv("APP_MOBILE_KEYSTORE_PASSWORD", "secret");
  const { define = {}, env } = await configOf(mode);
  // Vite inserts `define` values as source text, hence the expected key is quoted as JSON.
  expect(define["import.meta.env.APP_SIGN_IN_API_KEY"]).toBe(JSON.stringify(key));
  // Searches names and values together, so the password would be found under whatever name it got
  // in.
  expect(JSON.stringify([define, env])).not.toContain("secret");
});

test.each([
  ["production", "APP_SIGN_IN_API_KEY="],
  // The tests' environment has the demo's path, which leads nowhere in a phone's container.
  ["phone", "APP_PROFILE_API_BASEPATH=https://…/v1.3"],
])("a build for %s without all that it needs stops, and says %s", async (mode, line) => {
  vi.stubEnv("APP_SIGN_IN_API_KEY", "");
  await expect(configOf(mode)).rejects.toThrow(line);
});
