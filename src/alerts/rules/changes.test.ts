import { expect, test, vi } from "vitest";
import type { AlertRule, AlertRuleChangeSet } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { resetRows, saveValues, switchRow } from "./changes";
import type { RuleScope } from "./scopes";

function scopeOf(isStation: boolean) {
  const saveChanges = vi.fn((_changes: AlertRuleChangeSet) => Promise.resolve({}));
  const calls = { setStatus: vi.fn(), saveData: vi.fn(), reset: vi.fn() };
  const scope = { ...calls, thing: { isStation, saveChanges } } as unknown as RuleScope;
  const sent = () => saveChanges.mock.lastCall?.[0].updated_rules.map(({ rule_data }) => rule_data);
  return { scope, ...calls, saveChanges, sent };
}

const rule = (id: number, severity: string, key: string, rule_data: AlertRule["rule_data"]): AlertRule => ({
  id,
  is_active: true,
  tags: ["Violation", severity, key],
  rule_data,
});
const warning = rule(3, "Warning", "ph", { ll_danger: 6, ll_warning: 7, ul_warning: 8, ul_danger: 9 });
const danger = rule(4, "Danger", "ph", { ll_danger: 6, ul_danger: 9 });
const rules = [rule(2, "Warning", "cod", { ul_warning: 150, ul_danger: 250 }), warning, danger];
const unbounded = { ll_danger: 0, ll_warning: 7, ul_warning: 8, ul_danger: 9_999_999_999 };

test("a danger limit is copied to the warning of the same parameter", async () => {
  const { scope, sent } = scopeOf(true);
  await saveValues(scope, rules, danger, { ll_danger: 6, ul_danger: "10" });
  expect(sent()).toEqual([
    { ll_danger: 6, ul_danger: "10" },
    { ...warning.rule_data, ul_danger: "10" },
  ]);
});

test("a warning has no bounds while its danger is off", async () => {
  const { scope, sent } = scopeOf(true);
  await saveValues(scope, [warning, { ...danger, is_active: false }], warning, warning.rule_data!);
  expect(sent()).toEqual([unbounded]);
  await switchRow(scope, rules, danger, false);
  expect(sent()).toEqual([danger.rule_data, unbounded]);
});

test.each([
  ["a danger limit below the warning", true, danger, { ul_danger: "7.5" }],
  ["limits out of order", true, warning, { ll_warning: 8, ul_warning: 6 }],
  ["an empty limit", true, warning, { ul_warning: "" }],
  ["a lone minus", false, danger, { ul_danger: "-" }],
])("%s is not sent", async (_name, isStation, row, data) => {
  const { scope, saveChanges, saveData } = scopeOf(isStation);
  await expect(saveValues(scope, rules, row, { ...row.rule_data, ...data })).rejects.toThrow(
    "Enter Valid Data!",
  );
  expect([saveChanges.mock.calls, saveData.mock.calls]).toEqual([[], []]);
});

test("a switch whose pair is refused goes back, and says why", async () => {
  const { scope, saveChanges, setStatus } = scopeOf(true);
  saveChanges.mockRejectedValue(new RequestFailure("refused", "Not yours"));
  await expect(switchRow(scope, rules, danger, false)).rejects.toThrow("Not yours");
  expect(setStatus.mock.calls).toEqual([[[{ id: 4, is_active: false }]], [[{ id: 4, is_active: true }]]]);
});

test("a bulk change has the saved pre-alerts of every group", async () => {
  const { scope, reset } = scopeOf(false);
  await resetRows(scope, [
    { id: 5, pre_rules: [{ id: 6 }, { id: -1 }] },
    { id: 7, pre_rules: [{ id: 8 }] },
  ]);
  expect(reset).toHaveBeenCalledWith([5, 6, 7, 8]);
});
