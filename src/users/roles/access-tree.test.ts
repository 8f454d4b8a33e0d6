import { expect, test } from "vitest";
import type { AccessKey } from "@/data/access";
import { accessAfter, accessSummary, generateTreeNodes } from "./access-tree";

const group = (group_name: string, ...keys: AccessKey[]) => ({
  group_name,
  access_list: keys.map((key) => ({ key, name: key })),
});
const groups = [group("View", "V:V"), group("Empty"), group("Users", "U:Add", "U:Edit")];

test("a group of one is a leaf, and an empty one is left out", () => {
  expect(generateTreeNodes(groups).map(({ key, title, children }) => [key, title, children?.length])).toEqual(
    [
      ["V:V", "View", undefined],
      ["2", "Users", 2],
    ],
  );
});

test("ticking keeps the rights that the catalogue lacks, and sends no group", () => {
  expect(accessAfter(["Old:Key", "V:V", "U:Edit"], ["2", "U:Add", "U:Edit"], groups)).toEqual([
    "Old:Key",
    "U:Edit",
    "U:Add",
  ]);
});

test("a summary goes by the catalogue's groups", () => {
  expect(accessSummary(["U:Edit", "V:V", "U:Add"], groups)).toEqual([["V:V"], ["U:Edit", "U:Add"]]);
  expect(accessSummary(["Old:Key"], groups)).toEqual([["No Access"]]);
  expect(accessSummary("*", groups)).toEqual([["Master Access"]]);
});
