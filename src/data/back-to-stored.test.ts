import { expect, test } from "vitest";
import { backToStored } from "./back-to-stored";

interface Draft {
  category?: number;
  customer?: number;
  things: number[];
}

test("what hangs on a choice comes back only when everything above it is as stored", () => {
  const first: Draft = { category: 18, customer: 7, things: [1, 2] };
  const back = (draft: Draft) => backToStored(draft, first, ["category", "customer"], ["things"]);

  expect(back({ category: 18, customer: 7, things: [] })).toEqual(first);
  expect(back({ category: 18, customer: 8, things: [] }).things).toEqual([]);
  expect(back({ category: 67, customer: 7, things: [] }).things).toEqual([]);
});
