import { expect, test } from "vitest";
import type { AlertRule } from "@/data/records";
import {
  type ExpressionToken,
  resolvedData,
  showsCondition,
  tokensOf,
  typedChanges,
  typedOver,
  watchedParameter,
} from "./condition";
import { groupRules, offeredRules } from "./rules";

const ruleOf = (expression: string, rule_data = {}, default_values = {}): AlertRule => ({
  id: 7,
  rule_data,
  expression: { expression, default_values },
});

test.each([
  ["{{data_packet::value}}{{rule_data::limit::unit}}", ["parameter", "value limit"]],
  [
    "!isNaN(parseFloat({{rule_data::low}})) or {{data_packet::At::Hours}}",
    ["value low", "text  or ", "chip At Hours"],
  ],
  ["{{thing::kva}} > 5", ["chip thingkva", "text  > 5"]],
  [
    "({{data_packet::value}}) >= ({{rule_data::limit}}) for {{rule_data::minutes}} minutes",
    ["text (", "parameter", "text ) >= (", "value limit >=", "text ) for ", "value minutes", "text  minutes"],
  ],
])("%s is shown in pieces", (expression, pieces) => {
  const tokens = tokensOf(ruleOf(expression));
  const wordsOf = ({ start: _start, ...token }: ExpressionToken) => Object.values(token).filter(Boolean);
  expect(tokens.map((token) => wordsOf(token).join(" "))).toEqual(pieces);
});

test.each([
  ["fuel", "Fuel Level %"],
  ["so2", "SO₂ µg/m³"],
  ["rpm", "rpm "],
  [undefined, "NA "],
])("a rule of %s names %s", (rule_param, words) => {
  const parameters = [
    { key: "fuel", name: "Fuel Level", unit: "%" },
    { key: "so2", name: "SO<sub>2</sub>", unit: "µg/m<sup>3</sup>" },
  ];
  const { name, unit } = watchedParameter({ id: 7, rule_data: { rule_param } }, parameters);
  expect(`${name} ${unit}`).toBe(words);
});

test("a value is the rule's own, else its default, else null; other keys stay", () => {
  const rule = ruleOf(
    "{{rule_data::a}} {{rule_data::b}} {{rule_data::c}}",
    { a: 0, b: null, other: "x" },
    { a: 1, b: 2 },
  );
  expect(resolvedData(rule)).toEqual({ a: 0, b: 2, c: null, other: "x" });
});

test("what was typed stays until its own field is stored anew", () => {
  const rule = ruleOf("{{rule_data::a}} {{rule_data::b}}", { a: 1, b: 2 });
  const typed = { a: { text: "5", stored: 1 }, b: { text: "2", stored: 2 } };
  expect(typedChanges(rule, typed)).toEqual({ a: "5" });
  const [byAnother, ofOther] = [
    { a: 3, b: 2 },
    { a: 1, b: 7 },
  ].map((rule_data) => ({ ...rule, rule_data }));
  expect(typedOver(byAnother!, typed)).not.toHaveProperty("a");
  expect(typedOver(ofOther!, typed)).toEqual({ a: typed.a });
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
