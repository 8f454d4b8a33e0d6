// Imports go down only: app → features → kit → data → phone. A feature reaches another
// feature only through that feature's index. What has one home (controls, charts, maps …) is taken from there.
import path from "node:path";
import { fileURLToPath } from "node:url";

const floors = ["phone", "data", "kit", "feature", "app"];

const source = fileURLToPath(new URL("../src/", import.meta.url));
const demo = fileURLToPath(new URL("../demo/", import.meta.url));

/** As imports write it: Windows has "\\" in its paths. */
const inside = (folder, file) => file.slice(folder.length).replaceAll(path.sep, "/");

function placeOf(file) {
  if (!file.startsWith(source)) return undefined;
  const [room, ...rest] = inside(source, file).split("/");
  if (/^(main|styles)\b/.test(room)) return undefined;
  return { room, rest: rest.join("/"), floor: floors.includes(room) ? room : "feature" };
}

const isPublished = ({ room, rest }) => room === "kit" && rest.startsWith("published/");

const isKitIndex = (file) => /^((index|component-kit-index)(\.test)?(\.tsx?)?)?$/.test(file);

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
    return "Inside the kit, import the piece from its own file: the index is for others and brings all pieces.";
  }
  if (isPublished(to) && !isPublished(from) && !(from.room === "kit" && isKitIndex(from.rest))) {
    return "No page is built from kit/published/. src/kit/README.md says which piece to take instead.";
  }
  if (from.room === "monitoring" && to.room === "monitoring") return adviceInMonitoring(from, to);
  const throughIndex = to.rest === "" || /^index(\.tsx?)?$/.test(to.rest);
  if (from.floor === "feature" && to.floor === "feature" && from.room !== to.room && !throughIndex) {
    return `${from.room}/ may use ${to.room}/ only through src/${to.room}/index.ts. Export it there, or move it down to kit/ or data/.`;
  }
  return undefined;
}

/** What has one home: it is mended or hidden there, and everything else takes it from there. */
const homes = [
  {
    what: /^(antd|@rc-component)(\/|$)/,
    home: /^kit\//,
    advice: "Controls come from kit/controls: an `Ant…` one, or one of `plain` as the library draws it.",
  },
  {
    what: /^@\/kit(\/(index|component-kit-index)(\.ts)?)?$/,
    home: /^kit\//,
    advice: "Import a kit piece from its own file: the index brings all of them.",
  },
  { what: /^highcharts(\/|$)/, home: /^kit\/charts\//, advice: "Charts are drawn by kit/charts." },
  { what: /^(leaflet|supercluster)(\/|$)/, home: /^kit\/maps\//, advice: "Maps are drawn by kit/maps." },
  {
    what: /^(jspdf|jspdf-autotable|write-excel-file|read-excel-file|@e965\/xlsx|papaparse)(\/|$)/,
    home: /^kit\/files\//,
    advice: "Files are read and written by kit/files.",
  },
  { what: /^socket\.io-client(\/|$)/, home: /^data\/socket\//, advice: "Sockets are opened by data/socket." },
  {
    what: /^@\/(kit\/feedback\/(AntMessage|open-notification)|data\/toast)(\.ts)?$/,
    home: /^(kit|data)\//,
    advice: "The user is told by `notifyUser` or `tellOutcome` of kit/feedback/notify-user.",
  },
  {
    what: /^@demo\//,
    home: /^$/,
    advice: "The demo platform stands in for the real one: only tests may import it.",
  },
];

function homeAdvice(file, target) {
  if (!file.startsWith(source) || /\.test\.tsx?$/.test(file)) return undefined;
  return homes.find(({ what, home }) => what.test(target) && !home.test(inside(source, file)))?.advice;
}

/** Files of our own by their place, however they are written; packages by their name. */
function nameOf(target, file) {
  if (!target.startsWith(".")) return target;
  const found = path.resolve(path.dirname(file), target);
  if (found.startsWith(demo)) return `@demo/${inside(demo, found)}`;
  return found.startsWith(source) ? `@/${inside(source, found)}` : found;
}

function check(context, node) {
  const written = node.source?.value;
  if (typeof written !== "string") return;
  const file = context.filename;
  const target = nameOf(written, file);
  const from = placeOf(file);
  const to = target.startsWith("@/") ? placeOf(path.join(source, target.slice(2))) : undefined;
  const advice = homeAdvice(file, target) ?? (from && to && adviceFor(from, to));
  if (advice) context.report({ node: node.source, message: advice });
}

const importing = [
  "ImportDeclaration",
  "ExportNamedDeclaration",
  "ExportAllDeclaration",
  "ImportExpression",
  "TSImportType",
];

export default {
  meta: { name: "layers" },
  rules: {
    order: {
      create: (context) =>
        Object.fromEntries(importing.map((type) => [type, (node) => check(context, node)])),
    },
  },
};
