import { expect, test } from "vitest";
import { comparisonText, parseNumberString, readList } from "./comparison";

test.each([
  ["contains_a_b-c", ["contains", "a_b-c", ""]],
  ["between_5-10", ["between", "5", "10"]],
  ["between_5-", ["between", "5", ""]],
  ["between_-10", ["between", "", "10"]],
  ["between_-20--5", ["between", "-20", "-5"]],
  ["empty", ["empty", "", ""]],
  [">=_", [">=", "", ""]],
])("%s is read and written alike", (text, [beforeValue, inputValue, afterValue]) => {
  const comparison = { beforeValue, inputValue, afterValue };
  expect(parseNumberString(text)).toEqual(comparison);
  expect(comparisonText(comparison)).toBe(text);
});

test("a bare operator compares with nothing, a bare number has no operator", () => {
  expect(parseNumberString("=")).toEqual({ beforeValue: "=", inputValue: "", afterValue: "" });
  expect(parseNumberString("12 kVA")).toEqual({ beforeValue: "", inputValue: "12 kVA", afterValue: "" });
  expect(parseNumberString(undefined)).toEqual({ beforeValue: "", inputValue: "", afterValue: "" });
});

test("another operator keeps the first value, and only between has a second one", () => {
  const range = parseNumberString("between_5-10");
  expect(comparisonText({ ...range, beforeValue: "=" })).toBe("=_5");
  expect(comparisonText({ ...parseNumberString("=_5"), beforeValue: "between" })).toBe("between_5-");
  expect(comparisonText({ ...range, beforeValue: "notEmpty" })).toBe("notEmpty");
});

test("a text that is no list is one value", () => {
  expect([readList('[1,"a"]'), readList("a,b"), readList("7"), readList("")]).toEqual([
    [1, "a"],
    ["a,b"],
    ["7"],
    [],
  ]);
});
