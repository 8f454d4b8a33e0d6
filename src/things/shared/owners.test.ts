import { beforeEach, expect, test, vi } from "vitest";
import { assignDevices, getCustomerDevicesList } from "@/data/endpoints/devices";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { StockAssignments } from "./owners";

vi.mock("@/data/endpoints/devices", () => ({ assignDevices: vi.fn(), getCustomerDevicesList: vi.fn() }));

const assignment = {
  device_ids: [{ id: 7, serial_no: "PC7" }],
  customer_id: 3001,
  customer_name: "Millbrook",
  application_id: 16,
};
const sendThing = vi.fn();
const lost = () => Promise.reject(new RequestFailure("failed", "No answer.", true));

beforeEach(() => {
  vi.resetAllMocks();
  vi.mocked(assignDevices).mockResolvedValue({ status: "success" });
});

test.each([
  ["has got the device", [{ id: 7 }], 1],
  ["has not got the device", [], 2],
])("after a lost answer the next attempt finds that the customer %s", async (_, devices, requests) => {
  const assignments = new StockAssignments();
  vi.mocked(getCustomerDevicesList).mockResolvedValue({ status: "success", devices });
  vi.mocked(assignDevices).mockImplementationOnce(lost);
  await expect(assignments.before(1, assignment, sendThing)).rejects.toThrow("PC7 may belong to Millbrook");
  expect(sendThing).not.toHaveBeenCalled();

  sendThing.mockResolvedValue("sent");
  expect(await assignments.before(1, assignment, sendThing)).toBe("sent");
  expect(assignDevices).toHaveBeenCalledTimes(requests);
});

test("a device stays with its customer when the thing is refused, and the user reads that", async () => {
  const assignments = new StockAssignments();
  sendThing.mockRejectedValue(new RequestFailure("failed", "The plan is full."));
  const words = "The plan is full. The device PC7 belongs to Millbrook now.";
  for (const _ of "12") await expect(assignments.before(1, assignment, sendThing)).rejects.toThrow(words);
  expect(assignDevices).toHaveBeenCalledOnce();
});
