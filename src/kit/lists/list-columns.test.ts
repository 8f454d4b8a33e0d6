import { expect, test } from "vitest";
import { sortedRows } from "./list-columns";

test.each([
  [
    "numbers in names count as such",
    ["DG 14", "dg 2", "DG 2"],
    ["dg 2", "DG 2", "DG 14"],
    ["DG 14", "DG 2", "dg 2"],
  ],
  ["figures go by their size", [1.5, -10, 1.25, 0, -5], [-10, -5, 0, 1.25, 1.5], [1.5, 1.25, 0, -5, -10]],
  ["what isn't known stands last", ["-", 5, undefined, 0], [0, 5, "-", undefined], [5, 0, "-", undefined]],
])("%s", (_name, values, ascending, descending) => {
  const by = (order: "ascend" | "descend") =>
    sortedRows<string | number | undefined>(values, (value) => value, order);
  expect([by("ascend"), by("descend")]).toEqual([ascending, descending]);
});
