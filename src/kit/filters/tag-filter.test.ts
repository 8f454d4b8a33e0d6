import { expect, test } from "vitest";
import { tagsOf, withoutTag, withValues } from "./tag-filter";

test.each([
  ["all replaces single values", { user: [1], device: [3] }, [1, "all"], { user: ["all"], device: [3] }],
  ["a single value replaces all", { user: ["all"] }, ["all", 2], { user: [2] }],
  ["an emptied list leaves what was chosen", { user: [1] }, [], { user: [1] }],
])("%s", (_, before, values, after) => {
  expect(withValues(before, "user", values)).toEqual(after);
});

const config = {
  Owners: { type: "user", color: "#112233", select_arr: [{ id: 1, name: "Asha" }] },
  Drivers: { type: "user", select_arr: [{ id: 2, name: "Ben", color: "#445566" }] },
  Devices: { type: "device", select_arr: [{ id: 1, name: "Gateway" }] },
};

test("categories that share a type show their own values only", () => {
  expect(tagsOf(config, { user: [2, 1] })).toEqual([
    { type: "user", text: "Asha", colour: "#112233", id: 1 },
    { type: "user", text: "Ben", colour: "#445566", id: 2 },
  ]);
  expect(tagsOf(config, { device: ["all"] })).toEqual([
    { type: "device", text: "Devices", colour: "#EEEEEE" },
  ]);
  expect(tagsOf(config, { device: [1] }, true).map(({ text }) => text)).toEqual(["Devices", "Gateway"]);
});

test("a type goes with its last tag, or with its category's", () => {
  const selection = { user: [1, 2], device: [1] };
  expect(withoutTag(selection, { type: "user", id: 2 })).toEqual({ user: [1], device: [1] });
  expect(withoutTag(selection, { type: "device", id: 1 })).toEqual({ user: [1, 2] });
  expect(withoutTag(selection, { type: "user" })).toEqual({ device: [1] });
});
