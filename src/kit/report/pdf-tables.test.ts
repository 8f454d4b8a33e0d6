import { expect, test } from "vitest";
import { table } from "./blocks";
import type { TableBlock } from "./description";
import { cutTable } from "./pdf-tables";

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
