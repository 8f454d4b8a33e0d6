import { expect, test } from "vitest";
import { holdsFigures, sorterOf } from "./table-columns";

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

test("run times are sorted by all of their digits, and what isn't known comes lowest", () => {
  const times = ["12 : 00 : 00", "00 : 50 : 00", "-", "00 : 05 : 00", "100:00:00"];
  const rows = times.map((time) => ({ time }));
  const sorted = rows.toSorted(sorterOf({ dataIndex: "time", title: "", sort: "number" }));
  expect(sorted.map(({ time }) => time)).toEqual([
    "-",
    "00 : 05 : 00",
    "00 : 50 : 00",
    "12 : 00 : 00",
    "100:00:00",
  ]);
});
