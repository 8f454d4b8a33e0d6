import { fileURLToPath } from "node:url";
import { demoPhoneSettings } from "../settings";

/** The phone build, as `npm run build` makes it. */
export const built = fileURLToPath(new URL("../../dist/demo/phone", import.meta.url));

/**
 * A built script with the settings of a build for this platform. They stand in it as a table, so one build
 * serves every platform, whatever port it has found.
 */
export function withSettings(script: string, platform: string): string {
  const settings = demoPhoneSettings(platform);
  return script.replace(/\b(APP_\w+):(["'`]).*?\2/g, (found, name: string) =>
    name in settings ? `${name}:${JSON.stringify(settings[name])}` : found,
  );
}
