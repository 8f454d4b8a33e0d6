import { expect, test } from "vitest";
import { sortedRows } from "./list-columns";

test.each([
  [
    "numbers in names count as such",
    ["DG 14", "dg 2", "DG 2"],
    ["dg 2", "DG 2", "DG 14"],
    ["DG 14", "DG 2", "dg 2"],
  ],
  ["what isn't known stands last", ["-", 5, undefined, 0], [0, 5, "-", undefined], [5, 0, "-", undefined]],
])("%s", (_name, values, ascending, descending) => {
  const by = (order: "ascend" | "descend") =>
    sortedRows<string | number | undefined>(values, (value) => value, order);
  expect([by("ascend"), by("descend")]).toEqual([ascending, descending]);
});
