// Builds the application: "web" for a web host, "phone" for the hybrid container.
// Prints how much script the sign-in screen loads, because people wait for it on the road.
import { readFileSync, rmSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { gzipSync } from "node:zlib";
import { build } from "vite";

const limit = 150_000;
const here = (path) => fileURLToPath(new URL(path, import.meta.url));

function firstScreenScript(folder) {
  const manifest = JSON.parse(readFileSync(`${folder}/.vite/manifest.json`, "utf8"));
  const files = new Set();
  const add = (key) => {
    const chunk = manifest[key];
    if (!chunk || files.has(chunk.file)) return;
    files.add(chunk.file);
    (chunk.imports ?? []).forEach(add);
  };
  Object.keys(manifest)
    .filter((key) => manifest[key].isEntry)
    .forEach(add);
  const scripts = [...files].filter((file) => file.endsWith(".js"));
  return scripts.reduce((sum, file) => sum + gzipSync(readFileSync(`${folder}/${file}`)).length, 0);
}

for (const target of process.argv.slice(2)) {
  process.env.APP_MOBILE = target === "phone" ? "true" : "false";
  const folder = here(`../dist/${target}`);
  await build({
    configFile: here("../vite.config.ts"),
    mode: target === "phone" ? "phone" : "production",
    logLevel: "warn",
    build: { outDir: folder },
  });
  const size = firstScreenScript(folder);
  // The list of files served the sum only.
  rmSync(`${folder}/.vite`, { recursive: true, force: true });
  console.log(`dist/${target}: the sign-in screen loads ${(size / 1000).toFixed(0)} kB of script (gzip)`);
  if (size > limit) {
    console.error(`That is more than the ${limit / 1000} kB that the sign-in screen may load.`);
    process.exitCode = 1;
  }
}
