import { expect, test } from "vitest";
import { setUserZone } from "@/data/time";
import { type ExportColumn, exportTables } from "./export-tables";

setUserZone("Asia/Kolkata");

const header = (count: number): ExportColumn[] => [
  { title: "Thing" },
  ...Array.from({ length: count }, (_, index) => ({ key: `p${index}`, title: `P${index}` })),
];
const row = { key: 4, id: 9, thing_name: "Genset", p0: 0, p12: 13 };

test.each([
  ["report", "pdf", 30, [13, 13, 7]],
  ["report", "csv", 30, [31]],
  ["report", "pdf", 12, [13]],
  ["report", "pdf", 0, []],
  ["summary_html_table_fuel_filled", "pdf", 30, [30]],
  ["summary_html_table_fule_drained", "pdf", 30, [30]],
  ["summary_html_table_csv", "csv", 30, [30]],
])("%s for %s with %i columns has tables of %j", (id, format, count, widths) => {
  expect(exportTables(header(count), [], id, format).map(({ columns }) => columns.length)).toEqual(widths);
});

test("each table of a thing repeats its name and leaves out ids", () => {
  const [first, second] = exportTables(header(13), [row], "report", "pdf");
  expect(first!.rows).toEqual([["Genset", "0", ...Array.from({ length: 11 }, () => "")]]);
  expect(second!.rows).toEqual([["Genset", "13"]]);
});

test("a summary has an empty cell for a column without a field", () => {
  const columns = [{ title: "No." }, { key: "thing_name", title: "Thing" }, { key: "p0", title: "P0" }];
  expect(exportTables(columns, [row], "summary_html_table")).toEqual([
    { columns: columns.slice(1), rows: [["13", "", "Genset", "0"]] },
  ]);
});

test("a time is the hour that begins with it", () => {
  const time = Date.parse("2026-03-01T23:00:00+05:30") / 1000;
  const [table] = exportTables(header(1), [{ time, p0: 5 }], "report");
  expect(table!.rows).toEqual([["01 Mar, 23:00 - 02 Mar, 00:00", "5"]]);
});
