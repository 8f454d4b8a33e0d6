// Finds the source of what the crash log names by a place in the built scripts:
//   npm run place -- dist/maps/phone "Boom: url=assets/page-Bq3x.js; line=1; col=20345"
import { existsSync, readFileSync } from "node:fs";
import { SourceMap } from "node:module";

const [folder, report = ""] = process.argv.slice(2);
const [, file, line, column] = /url=(.+?); line=(\d+); col=(\d+)/.exec(report) ?? [];
if (!file)
  throw new Error('Give the folder of the release\'s maps, and the report with its "url=…; line=…; col=…".');
const map = `${folder}/${file}.map`;
if (!existsSync(map)) throw new Error(`There is no ${map}: the report comes from another release.`);

const { fileName, lineNumber, columnNumber } = new SourceMap(
  JSON.parse(readFileSync(map, "utf8")),
).findOrigin(Number(line), Number(column));
console.log(
  fileName
    ? `${fileName.replace(/^(\.\.\/)+/, "")}:${lineNumber}:${columnNumber}`
    : "No source stands there.",
);
