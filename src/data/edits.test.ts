import { expect, test } from "vitest";
import { changesTo, holdsEdits, inStoredOrder } from "./edits";

const record = { name: "Gate", period: 60, tags: [1, 2], note: undefined };

test.each<[string, object, object]>([
  ["typed back to what is stored", { name: "Gate", period: "60", note: "" }, {}],
  ["chosen in another order", { tags: [2, 1] }, {}],
  ["another choice of as many", { tags: [1, 3] }, { tags: [1, 3] }],
  ["some of it", { name: "Yard", period: "60", note: "New" }, { name: "Yard", note: "New" }],
])("of a form only what differs is a change: %s", (_, edits, changes) => {
  expect(changesTo<object>(record, edits)).toEqual(changes);
  expect(holdsEdits<object>(record, edits)).toBe(Object.keys(changes).length === 0);
});

test("what is taken out and put back stands where it was, and what is new at the end", () => {
  expect(inStoredOrder([3, 1, 2], [9, 2, 3])).toEqual([3, 2, 9]);
});
