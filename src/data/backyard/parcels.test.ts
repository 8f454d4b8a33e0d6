import { expect, test } from "vitest";
import { putTogether, splitOff } from "./parcels";

const long = Array.from({ length: 601 }, (_, id) => ({ id }));

test.each([
  [long],
  [{ data: { sums: long, levels: long, few: [1] }, names: new Map([[1, "A"]]), none: undefined }],
])("long lists travel in parts and arrive as they were, case %#", (input) => {
  const { rest, parcels } = splitOff(input);
  expect(JSON.stringify(rest).length).toBeLessThan(100);
  expect(putTogether(rest, parcels)).toEqual(input);
  expect(long).toHaveLength(601);
});
