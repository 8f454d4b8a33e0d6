import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ServiceTicket } from "../records";
import { setUserZone } from "../time";
import { getMaintenanceDueText, getMaintenanceServiceAlerts } from ".";

const now = 1_700_000_000;
const day = 86_400;

beforeEach(() => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ toFake: ["Date"], now: now * 1000 });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  setUserZone();
});

const orderOf = (fields: Partial<ServiceTicket>): ServiceTicket => ({
  id: 1,
  entity_id: 5,
  status: 0,
  ...fields,
});
const textOf = (fields: Partial<ServiceTicket>) =>
  getMaintenanceDueText({ kind: "done", reply: { data: [orderOf(fields)] } }, "5");

test.each<[string, Partial<ServiceTicket>]>([
  [
    "Maintenance due at 120 Run Hrs or 11 days",
    { due_at: now + 1_000_000, due_hours: 120, alert_stage: "Due" },
  ],
  ["Maintenance due at 11 days", { due_at: now + 1_000_000, due_hours: 0 }],
  ["Maintenance due at 120 Run Hrs or -2 days", { due_at: now - 100_000, due_hours: 120 }],
  [
    "Maintenance overdue since 15 Run Hrs or 3 days",
    { due_at: now - 3 * day - 3600, due_hours: -15, alert_stage: "Overdue" },
  ],
  ["Maintenance overdue since 15 Run Hrs", { due_at: now + day, due_hours: -15, alert_stage: "Overdue" }],
  ["Maintenance overdue since 1 day", { due_at: now - day, due_hours: 3, alert_stage: "Overdue" }],
  ["No maintenance scheduled", { due_at: now + day, due_hours: 3, alert_stage: "Overdue" }],
  ["Maintenance completed on 15 Nov 2023, 03:43", { due_at: now - day, status: 1, update_time: now }],
  ["Maintenance ignored on 15 Nov 2023, 03:43", { due_at: now - day, status: 2, update_time: now }],
  ["No maintenance scheduled", { due_at: 0, status: 1, update_time: now }],
])("%s", (text, fields) => expect(textOf(fields)).toBe(text));

test("a thing without maintenance, and work orders that could not be read", () => {
  expect(getMaintenanceDueText({ kind: "done", reply: { data: [orderOf({})] } }, 6)).toBe(
    "No maintenance scheduled",
  );
  expect(getMaintenanceDueText({ kind: "failed", message: "" }, 5)).toBe("Maintenance could not be loaded");
  expect(getMaintenanceDueText({ kind: "done", reply: { data: [] } }, 5)).toBeUndefined();
  expect(getMaintenanceDueText(undefined, 5)).toBeUndefined();
});

test.each([
  [{ status: "success" }, "Maintenance due at 1 day"],
  [{ status: 403 }, "Maintenance could not be loaded"],
])(
  "of a customer's work orders, answered with %j, the first one for the thing's maintenance is told",
  async (state, text) => {
    const fetch = vi.fn(async (_address: string) =>
      Response.json({
        ...state,
        data: [
          orderOf({ entity_id: 6 }),
          orderOf({ due_at: now + day, due_hours: 0 }),
          orderOf({ id: 2, due_at: now + 30 * day, due_hours: 250 }),
        ],
      }),
    );
    vi.stubGlobal("fetch", fetch);
    expect(getMaintenanceDueText(await getMaintenanceServiceAlerts(3001), 5)).toBe(text);
    expect(fetch.mock.lastCall![0]).toMatch(/\/3001\/.*\?type=maintenance$/);
  },
);
