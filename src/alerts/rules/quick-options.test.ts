import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import * as alerts from "@/data/endpoints/alerts";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { quickOptionsFor } from "./quick-options";

const done = vi.hoisted(() => async () => ({ status: "success" }));
vi.mock("@/data/endpoints/alerts", () => ({
  getThingAlertRules: vi.fn(async ({ thing_id }) => ({
    status: "success",
    alert_rules:
      thing_id > 8
        ? [
            { id: 103, tags: ["Warning", "pm10"], rule_data: { ul_warning: 100, ul_danger: 9_999_999_999 } },
            { id: 104, tags: ["Danger", "pm10"], rule_data: { ul_danger: 150 }, is_active: true },
          ]
        : [{ id: 101, is_active: true }, { id: 102 }],
  })),
  addThingAlertRules: vi.fn(done),
  resetAlertRules: vi.fn(done),
  updateAlertRulesStatus: vi.fn(done),
}));

const page = { application_id: 16, client_id: 3001, vendor_id: 1100, logged_in_user_role_type: 1 };
const own = { client_id: 3001, application_id: 16 };
const things = [
  { id: 7, name: "Bought", category: 18 },
  { id: 8, name: "Rented", category: 18, is_rental: true },
] as Thing[];
const rented = { client_id: 1100, application_id: 16 };

test("a customer changes all its own things at once, and rented ones each under its partner", async () => {
  const { resetAlertRules, updateAlertRulesStatus } = vi.mocked(alerts);
  const { reset, activate } = quickOptionsFor(page, own, things);
  const onProgress = vi.fn();
  await reset(onProgress, noop);
  expect(resetAlertRules.mock.calls).toEqual([
    [{ ...own, thing_id: "all" }, { alert_rules: "all" }],
    [{ ...rented, thing_id: 8 }, { alert_rules: [101, 102] }],
  ]);
  expect(onProgress.mock.lastCall).toEqual([1, 1]);
  await activate(onProgress, noop);
  expect(updateAlertRulesStatus.mock.calls).toEqual([
    [{ ...own, entity: "things", entity_id: "all" }, { alert_rules: [{ id: 1, is_active: true }] }],
    [{ ...rented, entity: "things", entity_id: 8 }, { alert_rules: [{ id: 102, is_active: true }] }],
  ]);

  const refusal = { status: 403, message: "Not yours" };
  resetAlertRules.mockImplementation(async ({ thing_id }) => (thing_id === "all" ? done() : refusal));
  await expect(reset(onProgress, noop)).rejects.toThrow("These things were not changed: Rented. Not yours");
  const lost = new RequestFailure("failed", "No answer came.", true);
  resetAlertRules.mockImplementation(({ thing_id }) => (thing_id === "all" ? done() : Promise.reject(lost)));
  await expect(reset(onProgress, noop)).rejects.toThrow("may not have been changed: Rented. No answer came.");
});

test("a warning of a thing with limits ends again where its danger begins, once all are active", async () => {
  const { addThingAlertRules, getThingAlertRules } = vi.mocked(alerts);
  getThingAlertRules.mockClear();
  const fleet = Array.from({ length: 50 }, (_, place) => ({ id: -place, category: 18 }));
  const stations = [9, 10].map((id) => ({ id, category: 42 }));
  await quickOptionsFor(page, own, [...fleet, ...stations] as Thing[]).activate(vi.fn(), noop);
  const updated_rules = [{ rule_id: 103, rule_data: { ul_warning: 100, ul_danger: 150 } }];
  expect(addThingAlertRules.mock.calls).toEqual(
    [9, 10].map((thing_id) => [
      { ...own, thing_id },
      { added_rules: [], updated_rules, deleted_rules: [] },
    ]),
  );
  expect(getThingAlertRules).toHaveBeenCalledTimes(4);
});
