import { expect, test } from "vitest";
import { remember, rememberEach } from "./remember";

test("what is worked out follows each thing that it is made of, and stays the same object for as long as they do", () => {
  const list = [3, 1, 2];
  const above = remember((numbers: number[], limit: number) => numbers.filter((number) => number > limit));
  const first = above(list, 1);
  expect(first).toEqual([3, 2]);
  expect(above(list, 1)).toBe(first);
  expect(above(list, 2)).toEqual([3]);
  expect(above([5], 2)).toEqual([5]);
});

test("of a list's entries each is worked out for itself, anew once its values are others", () => {
  const [one, other] = [{ name: "DG 1" }, { name: "DG 2" }];
  const card = rememberEach(({ name }: { name: string }, fuel: number) => ({ text: `${name} ${fuel}` }));
  const [before, beside] = [card(one, 40), card(other, 40)];
  expect([before.text, beside.text]).toEqual(["DG 1 40", "DG 2 40"]);
  expect(card(one, 39).text).toBe("DG 1 39");
  expect(card(other, 40)).toBe(beside);
});
