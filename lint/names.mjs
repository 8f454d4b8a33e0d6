// A file that is named after the component, class or page that it holds is written as that name is:
// `StatusDot.tsx`. Every other file is kebab-case: `list-rows.ts`.
import path from "node:path";

const kebabOf = (name) => name.replace(/(?<=[a-z0-9])[A-Z]/g, "-$&").toLowerCase();

function check(context, node) {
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
