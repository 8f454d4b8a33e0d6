// Imports go down only: app → features → kit → data → phone. A feature reaches another
// feature only through that feature's index.
import path from "node:path";
import { fileURLToPath } from "node:url";

const floors = ["phone", "data", "kit", "feature", "app"];

const source = fileURLToPath(new URL("../src/", import.meta.url));

function placeOf(file) {
  if (!file.startsWith(source)) return undefined;
  const [room, ...rest] = file.slice(source.length).split(path.sep);
  if (/^(main|styles)\b/.test(room)) return undefined;
  return { room, rest: rest.join("/"), floor: floors.includes(room) ? room : "feature" };
}

const isKitIndex = (file) => /^((index|componentKitIndex)(\.test)?(\.tsx?)?)?$/.test(file);

/** In monitoring/, these folders are the floor that its pages stand on; every other folder holds pages. */
const belowPages = ["pieces", "live-things", "one-thing"];

function adviceInMonitoring(from, to) {
  const [fromFolder, ...inFrom] = from.rest.split("/");
  const [toFolder, ...inTo] = to.rest.split("/");
  if (inFrom.length === 0 || fromFolder === toFolder || belowPages.includes(toFolder)) return undefined;
  if (belowPages.includes(fromFolder)) {
    return `monitoring/${fromFolder}/ knows no page. Move what it needs into monitoring/pieces/, or hand it in as a prop.`;
  }
  if (/^(index(\.tsx?)?)?$/.test(inTo.join("/"))) return undefined;
  return `Pages don't import each other's insides. Move it to monitoring/pieces/; a whole page is embedded through monitoring/${toFolder}/index.ts.`;
}

function adviceFor(from, to) {
  const fromFloor = floors.indexOf(from.floor);
  const toFloor = floors.indexOf(to.floor);
  if (toFloor > fromFloor) {
    return `${from.room}/ may not import from ${to.room}/, which stands above it. Move what both need down to ${from.room}/, or hand it in as a prop.`;
  }
  if (from.room === "kit" && to.room === "kit" && isKitIndex(to.rest) && !isKitIndex(from.rest)) {
    return "Inside the kit, import the piece from its own file: the index is for pages and brings all pieces.";
  }
  if (from.room === "monitoring" && to.room === "monitoring") return adviceInMonitoring(from, to);
  const throughIndex = to.rest === "" || /^index(\.tsx?)?$/.test(to.rest);
  if (from.floor === "feature" && to.floor === "feature" && from.room !== to.room && !throughIndex) {
    return `${from.room}/ may use ${to.room}/ only through src/${to.room}/index.ts. Export it there, or move it down to kit/ or data/.`;
  }
  return undefined;
}

function check(context, node) {
  const target = node.source?.value;
  if (typeof target !== "string" || !/^(\.|@\/)/.test(target)) return;
  const file = context.filename;
  const to = placeOf(
    target.startsWith("@/") ? path.join(source, target.slice(2)) : path.resolve(path.dirname(file), target),
  );
  const from = placeOf(file);
  const advice = from && to && adviceFor(from, to);
  if (advice) context.report({ node: node.source, message: advice });
}

const importing = ["ImportDeclaration", "ExportNamedDeclaration", "ExportAllDeclaration", "ImportExpression"];

export default {
  meta: { name: "layers" },
  rules: {
    order: {
      create: (context) =>
        Object.fromEntries(importing.map((type) => [type, (node) => check(context, node)])),
    },
  },
};
