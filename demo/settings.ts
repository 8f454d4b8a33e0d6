import fs from "node:fs";
import { parseEnv } from "node:util";

const read = (file: string) =>
  parseEnv(fs.readFileSync(new URL(`../${file}`, import.meta.url), "utf8")) as Record<string, string>;

/**
 * What the application is built with for the demo platform and for the tests. Neither a deployment's files
 * nor the environment count: behind a button of the demo no real machine may start.
 */
export const demoSettings = { ...read(".env"), ...read(".env.demo") };

/** The same for a phone, whose container is another host than the platform's. */
export function demoPhoneSettings(platform = ""): Record<string, string> {
  const settings = Object.entries(read(".env.demo")).map(([name, value]) => [
    name,
    value === "" || value.startsWith("/") ? platform + value : value,
  ]);
  return { ...read(".env"), ...Object.fromEntries(settings), ...read(".env.phone") };
}
