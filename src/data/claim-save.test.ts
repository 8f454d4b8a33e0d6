import { expect, test } from "vitest";
import { claimSave } from "./claim-save";

test("of two changes to the same record only the later one is sent", () => {
  const first = claimSave("thing", [1, 2]);
  const other = claimSave("thing", [3]);
  const later = claimSave("thing", [2, 2]);
  const sameIdElsewhere = claimSave("user", [2]);
  expect(first).toThrow("An earlier change was not sent, as a later one was made.");
  for (const send of [other, later, sameIdElsewhere]) expect(send).not.toThrow();
});
