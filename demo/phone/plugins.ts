import fs from "node:fs";
import path from "node:path";
import { fileURLToPath } from "node:url";
import cordova from "cordova-common";
import type { Switches } from "./switches";

const packages = fileURLToPath(new URL("../../node_modules/", import.meta.url));
const read = (...names: string[]) => fs.readFileSync(path.join(packages, ...names), "utf8");

const platformScripts = {
  android: "cordova-android/templates/project/assets/www/cordova.js",
  ios: "cordova-ios/templates/project/www/cordova.js",
};

/** The container's own script, as a new project has it. */
export const platformScript = (platform: Switches["platform"]) => read(platformScripts[platform]);

/** What building a container makes of its plugins: the list of their modules, and the modules. */
export function pluginScripts(platform: Switches["platform"]): string {
  const plugins = fs.readdirSync(packages).filter((name) => name.startsWith("cordova-plugin-"));
  const modules = plugins.flatMap((plugin) =>
    new cordova.PluginInfo(path.join(packages, plugin)).getJsModules(platform).map((module) => ({
      id: `${plugin}.${module.name ?? path.basename(module.src, ".js")}`,
      clobbers: module.clobbers.map(({ target }) => target),
      merges: module.merges.map(({ target }) => target),
      runs: module.runs,
      script: read(plugin, module.src),
    })),
  );
  const list = modules.map(({ script: _, ...module }) => module);
  const define = (id: string, script: string) =>
    `cordova.define(${JSON.stringify(id)}, function (require, exports, module) {\n${script}\n});`;
  return [
    define("cordova/plugin_list", `module.exports = ${JSON.stringify(list)};`),
    ...modules.map(({ id, script }) => define(id, script)),
  ].join("\n");
}
