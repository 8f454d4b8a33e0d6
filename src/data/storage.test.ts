import { afterEach, expect, test, vi } from "vitest";
import { getStorageItem, hasStorage, removeStorageItem, setStorageItem } from "./storage";

afterEach(() => vi.restoreAllMocks());

test("what is stored last is there until it is removed, and each kind of storage keeps its own", () => {
  for (const choice of ["6", "7"]) setStorageItem("active_thing", choice);
  setStorageItem("active_thing", "8", "sessionStorage");
  expect([getStorageItem("active_thing"), getStorageItem("active_thing", "sessionStorage")]).toEqual([
    "7",
    "8",
  ]);
  removeStorageItem("active_thing");
  expect([getStorageItem("active_thing"), hasStorage()]).toEqual([undefined, true]);
});

const fail = () => {
  throw new DOMException("Refused");
};

test.each([
  ["is full", () => vi.spyOn(Storage.prototype, "setItem").mockImplementation(fail)],
  ["is forbidden", () => vi.spyOn(globalThis, "localStorage", "get").mockImplementation(fail)],
])("a page works on where its storage %s", (_, refuse) => {
  refuse();
  setStorageItem("active_thing", "7");
  expect(getStorageItem("active_thing")).toBeUndefined();
  expect(() => removeStorageItem("active_thing")).not.toThrow();
});
