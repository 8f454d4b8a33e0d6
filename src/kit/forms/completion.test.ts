import { expect, test } from "vitest";
import { completionOf } from "./completion";

const fieldsOf = (values: Record<string, unknown>) =>
  Object.entries(values).map(([name, value]) => ({ name: name.split("."), value }));
const section = { compo: "RepeatableSection", props: { name: "tanks" } };

test.each([
  ["only texts count as filled in", { a: "abc", b: "", c: 42, d: ["x"] }, [], { completed: 1, total: 4 }],
  [
    "a section counts by its items",
    { tanks: [{}], "tanks.0.a": "x", "tanks.0.b": "" },
    [section],
    { completed: 1, total: 2 },
  ],
  ["a hidden section counts for nothing", { a: "abc" }, [section], { completed: 1, total: 1 }],
  ["there may be no fields", {}, [], { completed: 0, total: 0 }],
])("%s", (_, values, widgets, { completed, total }) => {
  expect(completionOf(fieldsOf(values), widgets)).toEqual({
    percent: total ? (100 * completed) / total : 0,
    completedFields: completed,
    totalFields: total,
  });
});
