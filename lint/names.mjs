// A file that is named after the component, class or page that it holds is written as that name is:
// `StatusDot.tsx`. Every other file is kebab-case: `list-rows.ts`. No two differ in capitals alone.
import fs from "node:fs";
import path from "node:path";

const kebabOf = (name) => name.replace(/(?<=[a-z0-9])[A-Z]/g, "-$&").toLowerCase();

/** `trips.ts` beside `Trips.tsx`: where a disk ignores capitals, as on most Macs, one is imported for the other. */
function twinOf(file) {
  const own = path.basename(file);
  const moduleIn = (name) => /^(.+)\.(tsx?|mjs)$/.exec(name)?.[1].toLowerCase();
  return fs.readdirSync(path.dirname(file)).find((name) => name !== own && moduleIn(name) === moduleIn(own));
}

function check(context, node) {
  const twin = twinOf(context.filename);
  if (twin) context.report({ node, message: `Many disks don't tell it from ${twin}. Rename one of them.` });
  const [name, ...endings] = path.basename(context.filename).split(".");
  if (/^[a-z0-9]+(-[a-z0-9]+)*$/.test(name)) return;
  // A test has the name of the file that it tests.
  const isHeld = endings.includes("test") || new RegExp(`\\b${name}\\b`).test(context.sourceCode.text);
  if (/^[A-Z][A-Za-z0-9]*$/.test(name) && isHeld) return;
  const message = `Only a file that holds the component or class of its name has capitals. Call it ${[kebabOf(name), ...endings].join(".")}.`;
  context.report({ node, message });
}

export default {
  meta: { name: "names" },
  rules: { file: { create: (context) => ({ Program: (node) => check(context, node) }) } },
};
