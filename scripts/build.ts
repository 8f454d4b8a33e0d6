// Builds the application into folders of dist: "web" for a web host and "phone" for the hybrid container, with a
// deployment's settings, or "demo/web" and "demo/phone" with those of the demo platform.
// Prints how much script the sign-in screen loads, because people wait for it on the road.
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync } from "node:fs";
import path from "node:path";
import { fileURLToPath } from "node:url";
import { gzipSync } from "node:zlib";
import { build, type Manifest } from "vite";
import { complaintAbout } from "./settings-of-the-build.ts";

// People who build with "development" in their shell would get React's development version.
process.env.NODE_ENV = "production";

const limit = 150_000;
const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** How each is known to `vite.config.ts`. */
const modes: Record<string, string> = {
  web: "production",
  phone: "phone",
  "demo/web": "demo",
  "demo/phone": "demo-phone",
};

function firstScreenScript(folder: string) {
  const manifest = JSON.parse(readFileSync(`${folder}/.vite/manifest.json`, "utf8")) as Manifest;
  const files = new Set<string>();
  const add = (key: string) => {
    const chunk = manifest[key];
    if (!chunk || files.has(chunk.file)) return;
    files.add(chunk.file);
    (chunk.imports ?? []).forEach(add);
  };
  Object.keys(manifest)
    .filter((key) => manifest[key]!.isEntry)
    .forEach(add);
  const scripts = [...files].filter((file) => file.endsWith(".js"));
  return scripts.reduce((sum, file) => sum + gzipSync(readFileSync(`${folder}/${file}`)).length, 0);
}

const targets = process.argv.length > 2 ? process.argv.slice(2) : ["web", "phone"];

const unknown = targets.find((target) => !modes[target]);
const complaints = unknown
  ? [`There is no "${unknown}" to build, only: ${Object.keys(modes).join(", ")}.`]
  : targets.flatMap((target) => {
      const complaint = complaintAbout(modes[target]!);
      return complaint ? `dist/${target} can't be built. ${complaint}` : [];
    });
if (complaints.length > 0) {
  console.error(`\n${complaints.join("\n")}
For the demo platform and the tests: npm run build. The web build alone: npm run release -- web`);
  process.exit(1);
}

/** What leads from a place in the built scripts to the source stays at home. */
function moveMaps(folder: string, home: string) {
  rmSync(home, { recursive: true, force: true });
  for (const file of readdirSync(folder, { recursive: true, encoding: "utf8" })) {
    if (!file.endsWith(".map")) continue;
    mkdirSync(path.dirname(`${home}/${file}`), { recursive: true });
    renameSync(`${folder}/${file}`, `${home}/${file}`);
  }
}

for (const target of targets) {
  const folder = here(`../dist/${target}`);
  const isRelease = !target.startsWith("demo/");
  await build({
    configFile: here("../vite.config.ts"),
    mode: modes[target],
    logLevel: "warn",
    build: { outDir: folder, sourcemap: isRelease && "hidden" },
  });
  if (isRelease) moveMaps(folder, here(`../dist/maps/${target}`));
  const size = firstScreenScript(folder);
  // The list of files served the sum only.
  rmSync(`${folder}/.vite`, { recursive: true, force: true });
  console.log(`dist/${target}: the sign-in screen loads ${(size / 1000).toFixed(0)} kB of script (gzip)`);
  if (size > limit) {
    console.error(`That is more than the ${limit / 1000} kB that the sign-in screen may load.`);
    process.exitCode = 1;
  }
}
