import { noop } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import { assignDevices, getCustomerDevicesList } from "@/data/endpoints/devices";
import { done } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { chosenFromStock, StockAssignments } from "./owners";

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
  const save = () => assignments.before(1, assignment, noop, sendThing);
  expect(await save()).toMatchObject({ message: expect.stringContaining("PC7 may belong to Millbrook") });
  expect(sendThing).not.toHaveBeenCalled();

  sendThing.mockResolvedValue(done("sent"));
  expect(await save()).toEqual(done("sent"));
  expect(assignDevices).toHaveBeenCalledTimes(requests);
});

test("a device that was taken back since is not handed over again with its former thing", () => {
  const stock = [{ id: 7, qr_code: "PC7" }, { id: 8 }, { id: 9 }];
  const stored = { configurations: [{ source_id: 8 }] };
  expect(chosenFromStock(stock, [7, 8], stored)).toEqual([{ id: 7, serial_no: "PC7" }]);
});

const words = "The device PC7 belongs to Millbrook now.";

test("a device stays with its customer when the thing is refused, and the user reads that", async () => {
  const assignments = new StockAssignments();
  for (const kind of ["failed", "refused"]) {
    sendThing.mockResolvedValue({ kind, message: "The plan is full." });
    const outcome = await assignments.before(1, assignment, noop, sendThing);
    expect(outcome).toMatchObject({ message: `The plan is full. ${words}` });
  }
  expect(assignDevices).toHaveBeenCalledOnce();
});

test("who leaves while a device is handed over gets no thing, and reads whose the device is", async () => {
  const endIfLeft = vi
    .fn(noop)
    .mockImplementationOnce(noop)
    .mockImplementationOnce(() => {
      throw new RequestFailure("failed", "Left");
    });
  const outcome = await new StockAssignments().before(1, assignment, endIfLeft, sendThing);
  expect(outcome).toMatchObject({ message: `The thing was not sent. ${words}` });
  expect(sendThing).not.toHaveBeenCalled();
});
