import { expect, test } from "vitest";
import { matches } from "./searching";

test.each([
  ["Pump house", "PUMP", true],
  ["Alībāg North", "alibag", true],
  ["Alibag North", " Alībāg ", true],
  ["Alibag North", "  ", true],
  ["Alibag\u00A0 North", "alibag  north", true],
  ["Alibag North", "north alibag", false],
  ["PM₂.₅", "pm2.5", true],
  ["مولد أبوظبي", "ابوظبي", true],
  ["ISPARTA DG", "ısparta", true],
  ["St. Mary's - DG 1", "st. mary’s – dg", true],
  ["+91 98000 00001", "\u202A+91 98000 00001\u202C", true],
])("%j is found by %j: %s", (text, typed, isFound) => {
  expect(matches(text, typed)).toBe(isFound);
});
