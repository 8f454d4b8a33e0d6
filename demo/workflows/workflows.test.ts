import { expect, test } from "vitest";
import * as paths from "@/data/paths/services";
import type { ServiceTicket } from "@/data/records";
import { callAs } from "../call-as";

async function orderIn(login: string, type: string, status: number) {
  const { data } = await callAs<{ data: ServiceTicket[] }>(login, paths.servicesList, {}, {}, `type=${type}`);
  return data.find((order) => order.status === status)!.id;
}

const change = async (login: string, service_id: number, body: object) =>
  (await callAs(login, paths.updateService, { service_id }, body)).status;

test("a fuel fill goes from the technician to a manager, and each step is taken once", async () => {
  const id = await orderIn("workorders", "fuel_management", 0);
  const filled = { status: 3, fuel_filled: 40 };
  const approved = { status: 1, notes: "Fine" };
  expect(await change("generators", id, filled)).toBe(403);
  expect(await change("generic", id, approved)).toBe("failure");
  expect(await change("generic", id, { assigned_to: [1001] })).toBe("failure");
  expect(await change("workorders", id, filled)).toBe("success");
  expect(await change("workorders", id, approved)).toBe("failure");
  expect(await change("generic", id, approved)).toBe("success");
  expect(await change("generic", id, { status: 2, notes: "No" })).toBe("failure");
});

test("an issue is closed only by the platform", async () => {
  expect(await change("sites", await orderIn("sites", "issue", 0), { status: 1 })).toBe("failure");
});

const raised = { entity_id: 30010001, type: "calibration", data: { type: "zero", gas: "so2" } };

test.each([
  ["another customer's work orders", paths.servicesList, { customer_id: 3008 }],
  ["another customer's calibration", paths.serviceDetails, { service_id: 1 }],
  ["a calibration without the feature", paths.createService, {}],
  ["workflows without the feature", paths.workflowReportsList, {}],
  ["a change of another customer's workflow", paths.updateWorkflowReport, { client_id: 3008, id: 1 }],
])("refused: %s", async (_, endpoint, ids) => {
  expect((await callAs("generators", endpoint, ids, raised)).status).toBe(403);
});
