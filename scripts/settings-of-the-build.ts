import path from "node:path";
import { fileURLToPath } from "node:url";
import { loadEnv, normalizePath, type Plugin } from "vite";
import { demoPhoneSettings, demoSettings } from "../demo/settings.ts";
import { settings } from "../src/data/settings.ts";

type Given = Record<string, string | undefined>;

const root = fileURLToPath(new URL("..", import.meta.url));
const names = Object.keys(settings).map((name) => `APP_${name}`);

/** The modes that build for a deployment, and where its settings lie. All others build for the demo platform. */
const releases: Partial<Record<string, string>> = {
  production: ".env.production.local",
  phone: ".env.phone.local",
};

const isForPhone = (mode: string) => mode.endsWith("phone");

function settingsFor(mode: string): Given {
  const demo = isForPhone(mode) ? demoPhoneSettings() : demoSettings;
  const given = releases[mode] ? loadEnv(mode, root, "APP_") : demo;
  return { ...given, APP_MOBILE: String(isForPhone(mode)) };
}

/** Nobody could sign in without the one. The user's menu needs the other, and has "Logout" in it. */
const neverEmpty = ["APP_SIGN_IN_API_KEY", "APP_FORGOT_PASSWORD_URL"];

/** On the host that a phone's container makes up, a path leads nowhere. A key may begin with "/", too. */
const isOnlyPath = (name: string, value: string) =>
  value.startsWith("/") && /(PATH|URL|HOST|ROOT|ENDPOINT|BASE)$/.test(name);

/** Lines to fill in, for all that such a build has to be told and isn't. */
function linesMissingFor(mode: string): string[] {
  const given = settingsFor(mode);
  return names.flatMap((name) => {
    const value = given[name];
    if (value === undefined || (value === "" && neverEmpty.includes(name))) return `${name}=`;
    const lacksHost = mode === "phone" && !given.APP_CUSTOM_HOST_NAME && isOnlyPath(name, value);
    return lacksHost ? `${name}=https://…${value}` : [];
  });
}

export function complaintAbout(mode: string): string | undefined {
  const lines = linesMissingFor(mode);
  if (lines.length === 0) return undefined;
  const place = releases[mode] ? `${releases[mode]}, or into the environment of the build` : ".env.demo";
  return `These settings are missing. Put them into ${place}.
What the platform doesn't have may stay empty, but for ${neverEmpty.join(" and ")}.
src/data/settings.ts says what they are for.

${lines.join("\n")}
`;
}

export const settingsOfTheBuild: Plugin = {
  name: "settings-of-the-build",
  // The test runner hands on what it finds in the configuration.
  enforce: "pre",
  config(_, { mode }) {
    const complaint = complaintAbout(mode);
    if (complaint) throw new Error(complaint);
    const given = settingsFor(mode);
    return {
      // Vite itself would hand in whatever begins like one of the names, and so another program's secrets.
      envDir: false,
      envPrefix: [],
      define: Object.fromEntries(
        names.map((name) => [`import.meta.env.${name}`, JSON.stringify(given[name])]),
      ),
    };
  },
  // Vite would watch these files only if it read them itself.
  configResolved({ configFileDependencies }) {
    configFileDependencies.push(...[".env", ".env.demo"].map((file) => normalizePath(path.join(root, file))));
  },
};
