import { expect, test } from "vitest";
import {
  branchOf,
  convertTerritoryDataToTreeData,
  customersIn,
  fallbackTerritories,
  isRearranged,
  topmostOf,
} from ".";

const listOf = (parents: [id: number, parent_id: number][]) =>
  parents.map(([id, parent_id]) => ({ id, parent_id, name: `T${id}` }));

/** In brackets is what nobody can choose: the company itself. */
test.each<[string, [number, number][], string, boolean]>([
  [
    "children may come before their parents",
    [
      [3, 2],
      [2, 1],
      [1, 0],
    ],
    "(1)<0 2<1 3<2",
    false,
  ],
  [
    "an unseen parent is replaced by the top",
    [
      [1, 0],
      [7, 99],
    ],
    "(1)<0 7<1",
    true,
  ],
  [
    "the later of two tops is the root",
    [
      [1, 0],
      [2, 1],
      [3, 0],
    ],
    "(3)<0",
    false,
  ],
  [
    "a ring is left out",
    [
      [1, 0],
      [2, 3],
      [3, 2],
    ],
    "(1)<0",
    false,
  ],
  ["no top, no tree", [[2, 1]], "", true],
])("%s", (_name, parents, shape, rearranged) => {
  const nodes = branchOf(convertTerritoryDataToTreeData(listOf(parents)));
  const shown = nodes.map(({ key, parent_id, disabled }) => `${disabled ? `(${key})` : key}<${parent_id}`);
  expect(shown.join(" ")).toBe(shape);
  expect(isRearranged(listOf(parents))).toBe(rearranged);
});

test("a company without territories is a tree by itself, to which the first one can be added", () => {
  const tree = convertTerritoryDataToTreeData(fallbackTerritories("Mills"));
  expect(branchOf(tree).map(({ title, parent_id }) => [title, parent_id])).toEqual([["Mills", 0]]);
});

test("who is given a territory is given the customers of all below it, each once", () => {
  const customers: Record<number, number[]> = { 1: [10], 2: [20], 3: [30, 20], 4: [40] };
  const parents: [number, number][] = [
    [1, 0],
    [2, 1],
    [3, 2],
    [4, 1],
  ];
  const territories = listOf(parents).map((one) => ({ ...one, customer_ids: customers[one.id] }));
  const tree = convertTerritoryDataToTreeData(territories);
  expect(topmostOf(tree, [3, 2, 4]).map(({ key }) => key)).toEqual([2, 4]);
  expect([customersIn(tree, [2, 3]), customersIn(tree, [4]), customersIn(tree, [])]).toEqual([
    [20, 30],
    [40],
    [],
  ]);
});
