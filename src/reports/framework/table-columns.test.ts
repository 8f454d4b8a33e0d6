import { expect, test } from "vitest";
import { holdsFigures } from "./table-columns";

test.each([
  [["12.50", "-", "01 : 02 : 05", "2 *", undefined], true],
  [[0], true],
  [["", undefined], false],
  [["Low Oil", ""], false],
  [[], false],
])("the cells %j hold figures: %s", (cells, expected) => {
  const rows = cells.map((cell) => ({ cell }));
  expect(holdsFigures({ dataIndex: "cell", title: "" }, rows)).toBe(expected);
});
