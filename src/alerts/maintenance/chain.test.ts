import { expect, test } from "vitest";
import type { AlertRule } from "@/data/records";
import {
  addNewAlert,
  addNewMainAlert,
  type Chain,
  deleteRule,
  renameGroup,
  setDue,
  splitChain,
} from "./chain";
import { createApiBody, editedOver, isAffected, validateRules } from "./saving";

const END = 999_999_999;
const rule = (id: number, group: number, isMain: boolean, min: number, max: number, days = 0): AlertRule => ({
  id,
  tags: ["Maintenance"],
  rule_data: {
    maintenance_name: `MNTN_42_${group}`,
    next_maintenance_name: `MNTN_42_${group + 1}`,
    maintenance_is_last: isMain,
    maintenance_min_run_hour: min,
    maintenance_max_run_hour: max,
    maintenance_time_period: days,
  },
});
const saved = [
  rule(1, 0, false, 400, 500),
  rule(2, 0, true, 500, 1000),
  rule(3, 1, true, 1000, 2000),
  rule(4, 2, true, 2000, END),
];
const column = (chain: Chain, key: string) => chain.map(({ rule_data }) => rule_data![key]);
const hours = (chain: Chain, id: number, typed: string) => setDue(chain, id, { hours: typed, days: 0 });

test("a chain is put in order by run hours, else by days; rules of no group stay out, by run hours", () => {
  const stray = (end: number): AlertRule => ({
    id: end,
    tags: ["Maintenance"],
    rule_data: { maintenance_max_run_hour: end },
  });
  const rules = [stray(500), saved[3]!, { id: 8 }, stray(100), saved[1]!, saved[2]!, saved[0]!];
  expect(splitChain(rules)).toEqual({ others: [{ id: 8 }, stray(100), stray(500)], chain: saved });
  const byDays = [rule(1, 1, true, 0, END, 60), rule(2, 0, true, 0, END, 30), rule(3, 0, false, 0, END, 20)];
  expect(splitChain(byDays).chain.map(({ id }) => id)).toEqual([3, 2, 1]);
});

test("typed hours are made whole and move the end of the step before", () => {
  const chain = hours(saved, 3, "700.7");
  expect(column(chain, "maintenance_max_run_hour")).toEqual([500, 700, 2000, END]);
  expect(column(chain, "next_maintenance_start_runhour")).toEqual([700, 700, undefined, undefined]);
  expect(chain[2]!.rule_data).toMatchObject({
    maintenance_min_run_hour: 700,
    maintenance_required_runhour: 700,
  });
  expect(validateRules(chain)).toBeUndefined();
});

test.each<[string, Chain]>([
  ["Runhour must be greater than the previous !", hours(saved, 3, "500")],
  ["Runhour can't be empty !", hours(saved, 3, "-")],
  ["Runhour can't be empty !", addNewAlert(saved, 2)],
  ["Runhour can't be empty !", [rule(1, 0, true, 0, 0, 30), rule(2, 1, true, 1000, END, 60)]],
  ["Invalid Runhour !", hours(saved, 1, "-5")],
  ["Invalid Runhour !", [rule(1, 0, true, 100, 150), rule(2, 1, true, 200, END)]],
  ["Days can't be empty !", setDue(saved, 1, { hours: 400, days: "30" })],
  ["Days must be greater than the previous !", [rule(1, 0, true, 0, 0, 30), rule(2, 1, true, 0, END, 30)]],
  ["Fields can't be empty !", addNewMainAlert([], 42)],
  ["Next maintenance not available !", [{ id: 1, rule_data: { maintenance_min_run_hour: 500 } }]],
])("refuses with %s", (words, chain) => expect(validateRules(chain)).toBe(words));

test("deleting a group takes its pre-alerts along and closes the gap", () => {
  expect(createApiBody(saved, deleteRule(saved, saved[1]!)).deleted_rules).toEqual([1, 2]);
  expect(deleteRule(saved, saved[2]!)[1]!.rule_data).toMatchObject({
    maintenance_max_run_hour: 2000,
    next_maintenance_name: "MNTN_42_2",
  });
  expect(deleteRule(saved, saved[3]!)[2]!.rule_data).toMatchObject({
    maintenance_max_run_hour: END,
    next_maintenance_start_runhour: END,
  });
});

test("a step's new name is that of its pre-alerts, too, and an emptied one is none", () => {
  const names = (name: string) => column(renameGroup(saved, saved[1]!, name), "rule_name");
  expect(names("Oil change")).toEqual(["Oil change", "Oil change", undefined, undefined]);
  expect(names(" ")).toEqual([undefined, undefined, undefined, undefined]);
});

test("an edit keeps what others have saved meanwhile, unless the steps are others by now", () => {
  const named = (rule_name: string) =>
    saved.map((one) => ({ ...one, rule_data: { ...one.rule_data, rule_name } }));
  const renamed = named("B");
  const chain = editedOver(renamed, named("A"), hours(named("A"), 3, "700"))!;
  expect(chain[1]!.rule_data).toMatchObject({ rule_name: "B", maintenance_max_run_hour: 700 });
  expect(createApiBody(renamed, chain).updated_rules.map(({ rule_id }) => rule_id)).toEqual([1, 2, 3]);
  expect(editedOver(saved.slice(1), saved, saved)).toBeUndefined();
});

test("a new step doesn't join another's group, also where the last one doesn't name its follower", () => {
  const [preAlert, main] = [rule(1, 0, false, 400, 500), rule(2, 0, true, 500, END)];
  const last = { ...main, rule_data: { ...main.rule_data, next_maintenance_name: undefined } };
  const chain = addNewMainAlert([preAlert, last], 42);
  expect(column(chain, "maintenance_name")).toEqual(["MNTN_42_0", "MNTN_42_0", "MNTN_42_1"]);
});

test("a pre-alert is as active as its step is by now, and a new step is active", () => {
  const off = saved.map((one) => ({ ...one, is_active: false }));
  // The last step was off before.
  const loaded = saved.map((one) => ({ ...one, is_active: one.id !== 4 }));
  const chain = addNewMainAlert(addNewAlert(loaded, 2), 42);
  const { added_rules } = createApiBody(off, editedOver(off, loaded, chain)!);
  expect(added_rules.map(({ is_active }) => is_active)).toEqual([0, 1]);
});

test("each new pre-alert is due at hours of its own, up to those of its step", () => {
  const two = addNewAlert(addNewAlert(saved, 2), 2);
  const [first, second] = two.filter(({ id }) => !saved.some((one) => one.id === id));
  const chain = hours(hours(two, first!.id, "450"), second!.id, "470");
  expect(column(chain, "maintenance_min_run_hour")).toEqual([400, 450, 470, 500, 1000, 2000]);
  expect(column(chain, "maintenance_max_run_hour")).toEqual([450, 470, 500, 1000, 2000, END]);
  expect(validateRules(chain)).toBeUndefined();
});

test("deleting the only group is a change, and a sound one", () => {
  const only = [saved[3]!];
  const chain = deleteRule(only, only[0]!);
  expect([isAffected(only, chain), validateRules(chain), isAffected(only, only)]).toEqual([
    true,
    undefined,
    false,
  ]);
});

test("new steps follow each other by name, and go without ids and with 0 for what is not set", () => {
  const two = addNewMainAlert(addNewMainAlert([], 42), 42);
  // The second one warns some days before.
  const three = addNewAlert(two, two[1]!.id);
  const chain = ["30", "50", "60"].reduce<Chain>(
    (next, days, place) => setDue(next, three[place]!.id, { hours: null, days }),
    three,
  );
  expect(validateRules(chain)).toBeUndefined();
  const { added_rules, updated_rules } = createApiBody([], chain);
  expect(updated_rules).toEqual([]);
  expect(added_rules[0]).not.toHaveProperty("id");
  const step = {
    rule_name: "New Maintenance",
    rule_param: "rnhr",
    is_post_maintenance: false,
    maintenance_is_last: true,
    maintenance_time_unit: "day",
    maintenance_required_runhour: 0,
    maintenance_max_run_hour: END,
    next_maintenance_start_runhour: END,
  };
  expect(added_rules.map(({ rule_data }) => rule_data)).toEqual([
    {
      ...step,
      maintenance_name: "MNTN_42_0",
      next_maintenance_name: "MNTN_42_1",
      maintenance_min_run_hour: 0,
      maintenance_time_period: 30,
      maintenance_required_timout: 30,
    },
    {
      ...step,
      maintenance_is_last: false,
      maintenance_name: "MNTN_42_1",
      next_maintenance_name: "MNTN_42_2",
      maintenance_min_run_hour: 0,
      maintenance_time_period: 50,
      maintenance_required_timout: 60,
    },
    {
      ...step,
      maintenance_name: "MNTN_42_1",
      next_maintenance_name: "MNTN_42_2",
      maintenance_min_run_hour: 0,
      maintenance_time_period: 60,
      maintenance_required_timout: 60,
    },
  ]);
});
