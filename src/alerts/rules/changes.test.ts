import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { AlertRule, AlertRuleChangeSet, RuleStatusChange } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { MAY_BE_SAVED } from "@/data/requests/send";
import { resetRows, saveTyped, saveValues, switchRows } from "./changes";
import type { RuleScope } from "./scopes";

function scopeOf(isStation: boolean) {
  const saveChanges = vi.fn((_changes: AlertRuleChangeSet) => Promise.resolve({}));
  const setStatus = vi.fn((_changes: RuleStatusChange[]) => Promise.resolve({}));
  const calls = { setStatus, saveData: vi.fn(), reset: vi.fn() };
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
const offline: AlertRule = {
  id: 5,
  tags: ["Activity"],
  expression: { type: "offline" },
  rule_data: { minutes: 15, unit: "" },
};
const fuel: AlertRule = { id: 6, tags: ["Violation", "fuel"], rule_data: { ul_warning: 6, ul_danger: 8 } };
const lowFuel = rule(7, "Fault", "fuel", { limit: 25 });
const cod = rule(2, "Warning", "cod", { ll_danger: 20, ul_warning: 150, ul_danger: 250 });
const rules = [cod, warning, danger];
const unbounded = { ll_danger: 0, ll_warning: 7, ul_warning: 8, ul_danger: 9_999_999_999 };

test("a station's danger limit is copied to its warning", async () => {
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
  await switchRows(scope, rules, [danger], false);
  expect(sent()).toEqual([danger.rule_data, unbounded]);
  // New limits of a danger that is off are its own alone.
  const off = { ...danger, is_active: false };
  const limits = { ll_danger: 5, ul_danger: 10 };
  await saveValues(scope, [warning, off], off, limits);
  expect(sent()).toEqual([limits]);
  // Only pH has a lower limit of danger to copy.
  await saveValues(scope, rules, cod, cod.rule_data!);
  expect(sent()).toEqual([{ ...cod.rule_data, ul_danger: 9_999_999_999 }]);
});

test.each([
  ["a danger limit, which has a warning beside it", danger, { ll_danger: 6, ul_danger: "10" }],
  ["a time of 0", offline, { minutes: "0", unit: "" }],
])("another thing than a station gets just what was typed: %s", async (_name, row, data) => {
  const { scope, saveData, saveChanges } = scopeOf(false);
  await saveValues(scope, rules, row, data);
  expect(saveData.mock.calls).toEqual([[row.id, data]]);
  await switchRows(scope, rules, [row], false);
  expect(saveChanges).not.toHaveBeenCalled();
});

test.each([
  ["a danger limit below the warning", true, danger, { ul_danger: "7.5" }],
  ["limits out of order", true, warning, { ll_warning: 8, ul_warning: 6 }],
  ["a warning at its danger limit, which would never come", true, warning, { ul_warning: "9" }],
  ["a warning above its danger, of another thing than a station", false, warning, { ul_warning: 100 }],
  ["limits out of order in a rule without a partner", false, fuel, { ul_warning: 9 }],
  ["an empty limit", true, warning, { ul_warning: "" }],
  ["a lone minus", false, danger, { ul_danger: "-" }],
  ["an emptied threshold", false, danger, { ul_danger: "" }],
  ["the only limit of an active rule, emptied", false, lowFuel, { limit: "" }],
  ["a station's value of blanks that is no limit", true, offline, { minutes: "   " }],
])("%s is not sent", async (_name, isStation, row, data) => {
  const { scope, saveChanges, saveData } = scopeOf(isStation);
  await expect(saveValues(scope, rules, row, { ...row.rule_data, ...data })).rejects.toThrow(
    "Enter Valid Data!",
  );
  expect([saveChanges.mock.calls, saveData.mock.calls]).toEqual([[], []]);
});

test.each([
  ["above the stored danger", { ul_warning: "10" }, { ul_danger: "12" }],
  ["a danger below the stored warning", { ul_warning: "7.5" }, { ul_danger: "7.8" }],
])("new values of a pair that fit each other are saved: %s", async (_name, ofWarning, ofDanger) => {
  const { scope, saveChanges, sent } = scopeOf(true);
  const typed = new Map<number, object>([
    [warning.id, ofWarning],
    [danger.id, ofDanger],
  ]);
  await saveTyped(scope, rules, typed, noop);
  const both = { ...warning.rule_data, ...ofWarning, ...ofDanger };
  expect(saveChanges.mock.calls[0]![0].updated_rules.map(({ rule_data }) => rule_data)).toEqual([
    { ...danger.rule_data, ...ofDanger },
    both,
  ]);
  expect(sent()).toEqual([both]);
});

test("a switch whose pair is refused goes back, and says why", async () => {
  const { scope, saveChanges, setStatus } = scopeOf(true);
  saveChanges.mockRejectedValue(new RequestFailure("refused", "Not yours"));
  const stored = [warning, { ...danger, is_active: false }];
  await expect(switchRows(scope, stored, [danger], true)).rejects.toThrow("Not yours");
  expect(setStatus.mock.calls).toEqual([[[{ id: 4, is_active: true }]], [[{ id: 4, is_active: false }]]]);
});

/** A platform that answers so many requests, and what it holds of the pair then. */
async function heldAfter(answered: number, isOn: boolean) {
  const { scope, setStatus, saveChanges } = scopeOf(true);
  const held = { isOn: !isOn, bound: isOn ? 9_999_999_999 : 9 };
  let count = 0;
  const answer = (take: () => void) => {
    count += 1;
    if (count > answered) return Promise.reject(new RequestFailure("failed", MAY_BE_SAVED, true));
    take();
    return Promise.resolve({});
  };
  setStatus.mockImplementation(([change]) => answer(() => (held.isOn = change!.is_active)));
  saveChanges.mockImplementation(({ updated_rules }) =>
    answer(() => (held.bound = Number(updated_rules[1]!.rule_data.ul_danger))),
  );
  const stored = [
    { ...warning, rule_data: { ...warning.rule_data, ul_danger: held.bound } },
    { ...danger, is_active: held.isOn },
  ];
  await expect(switchRows(scope, stored, [danger], isOn)).rejects.toThrow(MAY_BE_SAVED);
  return held;
}

test.each([
  [true, 0],
  [true, 1],
  [false, 0],
  [false, 1],
])(
  "a connection lost while danger is switched to %s leaves no gap after %i answers",
  async (isOn, answered) => {
    const held = await heldAfter(answered, isOn);
    expect(held.isOn || held.bound > 9).toBe(true);
  },
);

test("a bulk change has the saved pre-alerts of every group", async () => {
  const { scope, reset } = scopeOf(false);
  const rows = [
    { id: 5, pre_rules: [{ id: 6 }, { id: -1 }] },
    { id: 7, pre_rules: [{ id: 8 }, { id: 9 }] },
  ];
  await resetRows(scope, rows);
  expect(reset).toHaveBeenCalledWith([5, 6, 7, 8, 9]);
});
