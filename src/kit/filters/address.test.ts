import { expect, test } from "vitest";
import { filterAddress, filterTextOf, readFilter } from "./address";

test.each([
  ["DG #2, A:1 & 50%?", false, "search:DG %232%2C A%3A1 %26 50%25%3F"],
  ["pump 7", false, "search:pump 7"],
  ["pump ", false, "search:pump%20"],
  ['contains_["a,b"]', true, "search:contains_%5B%22a%2Cb%22%5D"],
  [">=_5", true, "search:>=_5"],
  ["empty", true, "search:empty"],
])("%s stays what it is on its way through the address", (value, isComparison, text) => {
  const address = filterAddress("/map-view?page=2", [
    { name: "category", value: "18" },
    { name: "search", value, isComparison },
  ]);
  expect(address).toBe(`/map-view?page=2?filter=category:18,${text}`);
  // As the browser writes it into its own address line.
  const search = new URL(address, "http://host").search;
  expect([readFilter(search, "category"), readFilter(search, "search")]).toEqual(["18", value]);
});

test("an address without filters is the page's own", () => {
  expect(filterAddress("/map-view", [])).toBe("/map-view");
});

const old = "?from=map?filter=functional_status:1,status:undefined,search:100%&thing_id=5?page=3";

test.each([
  ["status", ""],
  ["functional_status", "1"],
  ["search", "100%"],
  ["thing_id", undefined],
  ["functional", undefined],
])("reads %s from an address with other queries", (name, value) => {
  expect(readFilter(old, name)).toBe(value);
});

test("views carry the filters on as they are", () => {
  expect(filterTextOf(old)).toBe("functional_status:1,status:undefined,search:100%");
  expect(filterTextOf("?x_filter=1")).toBe("");
});
