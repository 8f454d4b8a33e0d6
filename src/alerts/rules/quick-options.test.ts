import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import * as alerts from "@/data/endpoints/alerts";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { quickOptionsFor } from "./quick-options";

const done = vi.hoisted(() => async () => ({ status: "success" }));
vi.mock("@/data/endpoints/alerts", () => ({
  getThingAlertRules: vi.fn(async () => ({
    status: "success",
    alert_rules: [{ id: 101, is_active: true }, { id: 102 }],
  })),
  resetAlertRules: vi.fn(done),
  updateAlertRulesStatus: vi.fn(done),
}));

const page = { application_id: 16, client_id: 3001, vendor_id: 1100, logged_in_user_role_type: 1 };
const own = { client_id: 3001, application_id: 16 };
const things = [
  { id: 7, name: "Bought", category: 18 },
  { id: 8, name: "Rented", category: 18, is_rental: true },
  { id: 9, name: "Leased", category: 18, is_rental: true },
] as Thing[];
const rented = { client_id: 1100, application_id: 16 };

test("a customer changes all its own things at once, and rented ones each under its partner", async () => {
  const { updateAlertRulesStatus } = vi.mocked(alerts);
  const resetAlertRules = vi.mocked(alerts.resetAlertRules).mockReset().mockImplementation(done);
  const { reset, activate } = quickOptionsFor(page, own, things);
  const onProgress = vi.fn();
  await reset(onProgress, noop);
  expect(resetAlertRules.mock.calls).toEqual([
    [{ ...own, thing_id: "all" }, { alert_rules: "all" }],
    [{ ...rented, thing_id: 8 }, { alert_rules: [101, 102] }],
    [{ ...rented, thing_id: 9 }, { alert_rules: [101, 102] }],
  ]);
  expect(onProgress.mock.calls).toEqual([
    [0, 2],
    [1, 2],
    [2, 2],
  ]);
  await activate(onProgress, noop);
  expect(updateAlertRulesStatus.mock.calls).toEqual([
    [{ ...own, entity: "things", entity_id: "all" }, { alert_rules: [{ id: 1, is_active: true }] }],
    [{ ...rented, entity: "things", entity_id: 8 }, { alert_rules: [{ id: 102, is_active: true }] }],
    [{ ...rented, entity: "things", entity_id: 9 }, { alert_rules: [{ id: 102, is_active: true }] }],
  ]);

  const refusal = { status: 403, message: "Not yours" };
  resetAlertRules.mockImplementation(async ({ thing_id }) => (thing_id === 9 ? refusal : done()));
  await expect(reset(onProgress, noop)).rejects.toThrow("These things were not changed: Leased. Not yours");
  const lost = new RequestFailure("failed", "No answer came.", true);
  resetAlertRules.mockImplementation(({ thing_id }) => (thing_id === 8 ? Promise.reject(lost) : done()));
  await expect(reset(onProgress, noop)).rejects.toThrow("may not have been changed: Rented. No answer came.");
});

test("what is rented from the owner of the platform is changed with the customer's own things", async () => {
  const resetAlertRules = vi.mocked(alerts.resetAlertRules).mockReset().mockImplementation(done);
  await quickOptionsFor({ ...page, vendor_id: 1 }, own, things).reset(noop, noop);
  expect(resetAlertRules.mock.calls).toEqual([[{ ...own, thing_id: "all" }, { alert_rules: "all" }]]);
});

test.each([
  ["while the own things are changed", alerts.resetAlertRules],
  ["while the rules of rented things are read", alerts.getThingAlertRules],
])("who leaves the page %s changes no rented thing any more", async (_name, request) => {
  const resetAlertRules = vi.mocked(alerts.resetAlertRules).mockReset().mockImplementation(done);
  const last = vi.mocked(request as () => Promise<object>);
  const answer = last.getMockImplementation()!;
  let hasLeft = false;
  last.mockImplementation(() => {
    hasLeft = true;
    return answer();
  });
  const endIfLeft = () => {
    if (hasLeft) throw new RequestFailure("failed", "Left");
  };
  await expect(quickOptionsFor(page, own, things).reset(noop, endIfLeft)).rejects.toThrow("Left");
  expect(resetAlertRules.mock.calls.map(([{ thing_id }]) => thing_id)).toEqual(["all"]);
});
