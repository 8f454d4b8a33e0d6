import { expect, test, vi } from "vitest";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { alertRuleServices } from "../services";
import { quickOptionsFor } from "./quick-options";

vi.mock("../services", () => ({
  alertRuleServices: {
    fetchThingRules: () => Promise.resolve({ alert_rules: [{ id: 101 }, { id: 102 }] }),
    resetAllThingRules: vi.fn(() => Promise.resolve()),
    resetThingRules: vi.fn(() => Promise.resolve()),
  },
}));

const page = { application_id: 16, client_id: 3001, vendor_id: 1100, logged_in_user_role_type: 1 };
const own = { client_id: 3001, application_id: 16 };
const things = [
  { id: 7, name: "Bought", category: 18 },
  { id: 8, name: "Rented", category: 18, is_rental: true },
] as Thing[];

test("a customer resets all its own things at once, and rented ones each under its partner", async () => {
  const { resetAllThingRules, resetThingRules } = vi.mocked(alertRuleServices);
  const { reset } = quickOptionsFor(page, own, things);
  await reset();
  expect(resetAllThingRules.mock.calls).toEqual([[own]]);
  expect(resetThingRules.mock.calls).toEqual([[{ ...own, client_id: 1100 }, 8, [101, 102]]]);

  resetThingRules.mockRejectedValue(new RequestFailure("refused", "Not yours"));
  await expect(reset()).rejects.toThrow("These rented things were not changed: Rented. Not yours");
});
