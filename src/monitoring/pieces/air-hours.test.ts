import { expect, test } from "vitest";
import { indexColumns } from "./air-hours";

test("an hour gets the next colour with a whole point of the index", () => {
  const indices: [number, number][] = [
    [0, 50.5],
    [1, 51],
  ];
  const { data } = indexColumns("PM10", { hours: indices, indices });
  expect(data.map(([, , colour]) => colour)).toEqual(["#00B050", "#92D050"]);
});
