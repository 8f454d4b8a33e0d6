import { expect, test } from "vitest";
import { table } from "./blocks";
import type { TableBlock } from "./description";
import { cutTable, printedTable } from "./pdf-tables";

test.each([
  [undefined, ["ABCD", "AEF"]],
  [2, ["ABCD", "ABEF"]],
  [0, ["ABC", "DEF"]],
])("every page of a wide table begins with its %s naming columns", (namingColumns, heads) => {
  const columns = ["A", "B", "C", "D", "E", "F"].map((title) => ({ title, dataIndex: title }));
  const [block] = table(columns, [], { columnsPerPage: 4, namingColumns })[0]!;
  const pieces = cutTable(block as TableBlock, [], [0, 0, 0]);
  expect(pieces.map(({ head }) => head[0].join(""))).toEqual(heads);
});

test("units stand below the names; a day without a run reads 0, and one without data is an empty cell", () => {
  const columns = [
    { title: "Date", dataIndex: "date" },
    { title: "Runs (No.)", dataIndex: "runs" },
  ];
  const rows = [
    { date: "01 Mar", runs: 0 },
    { date: "02 Mar", runs: null },
  ];
  const block = table(columns, rows)[0]![0] as TableBlock;
  const cells = [
    ["01 Mar", "0"],
    ["02 Mar", ""],
  ];
  const [piece] = cutTable(block, rows, [0, 0, 0]);
  expect([piece!.head, piece!.body]).toEqual([[["Date", "Runs\n(No.)"]], cells]);
  expect(printedTable(block, rows).texts).toEqual(cells);
});
