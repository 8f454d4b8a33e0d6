import { expect, test } from "vitest";
import type { AlertRule } from "@/data/records";
import { resolvedData, showsCondition, tokensOf } from "./condition";
import { groupRules, offeredRules } from "./rules";

const ruleOf = (expression: string, rule_data = {}, default_values = {}): AlertRule => ({
  id: 7,
  rule_data,
  expression: { expression, default_values },
});

test.each([
  ["{{data_packet::value}}{{rule_data::limit::unit}}", ["chip NA", "value limit"]],
  [
    "!isNaN(parseFloat({{rule_data::low}})) or {{data_packet::At::Hours}}",
    ["value low", "text  or ", "chip At Hours"],
  ],
  ["{{thing::kva}} > 5", ["chip thingkva", "text  > 5"]],
])("%s is shown in pieces", (expression, pieces) => {
  const tokens = tokensOf(ruleOf(expression));
  expect(tokens.map((token) => `${token.kind} ${token.kind === "value" ? token.key : token.text}`)).toEqual(
    pieces,
  );
});

test("a value is the rule's own, else its default, else null; other keys stay", () => {
  const rule = ruleOf(
    "{{rule_data::a}} {{rule_data::b}} {{rule_data::c}}",
    { a: 0, b: null, other: "x" },
    { a: 1, b: 2 },
  );
  expect(resolvedData(rule)).toEqual({ a: 0, b: 2, c: null, other: "x" });
});

test.each([
  [undefined, true],
  ["1", true],
  [true, true],
  [0, false],
])("show_expression %s", (show_expression, shows) => {
  expect(showsCondition({ id: 7, expression: { show_expression } })).toBe(shows);
});

test.each([
  [16, 18, 0],
  [16, 86, 1],
  [16, 22, 1],
  [17, 18, 1],
])("application %i, category %i: %i offline rules", (application, category, count) => {
  expect(offeredRules([{ id: 7, expression: { type: "offline" } }], application, category)).toHaveLength(
    count,
  );
});

test("pre-alerts go under their main rule wherever they stand, and without one stay rows", () => {
  const member = (id: number, maintenance_name: string, maintenance_is_last = false) => ({
    id,
    rule_data: { maintenance_name, maintenance_is_last },
  });
  const rows = groupRules([
    member(2, "a"),
    member(3, "a", true),
    member(4, "a"),
    member(5, "lost"),
    { id: 6 },
  ]);
  expect(rows.map(({ id, pre_rules }) => [id, pre_rules?.map((rule) => rule.id)])).toEqual([
    [3, [2, 4]],
    [5, undefined],
    [6, undefined],
  ]);
});
