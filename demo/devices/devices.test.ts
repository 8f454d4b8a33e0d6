/*
 * Checks the device operations by calling them through answerTo under different logins. One test
 * takes a device through being unassigned and assigned again; the other sends requests that must
 * be refused. Both judge the effect by the lists that the partner gets back.
 */
import { expect, test } from "vitest";
import * as paths from "@/data/paths/devices";
import type { DeviceListResponse } from "@/data/records";
import type { Endpoint } from "@/data/requests/endpoint";
import { account, answerTo } from "../call-as";
import { devicesOfThing } from "./store";

const call = (login: string, operation: Endpoint, body = {}, query = "") =>
  answerTo(account(login), operation, {}, body, query) as DeviceListResponse;

const listed = (login: string, assignment: string) =>
  call(login, paths.devicesByAssignment, {}, `assignment=${assignment}`).devices!.map(({ id }) => id);

test("a device moves between the lists, leaves its thing, and is assigned only once", () => {
  // Must be assigned and fitted to a thing at the start, or the first step proves nothing. The
  // test leaves it with customer 3002, not as it was.
  const id = 30010002;
  expect(call("partner", paths.unassignDevices, { devices: [{ id }] }).status).toBe("success");
  expect(listed("partner", "unassigned")).toContain(id);
  expect(listed("partner", "assigned")).not.toContain(id);
  expect(devicesOfThing(id)).toEqual([]);

  const assignment = { device_ids: [{ id }], customer_id: 3002, application_id: 16 };
  expect(call("partner", paths.assignDevices, assignment).status).toBe("success");
  expect(listed("partner", "assigned")).toContain(id);
  // The same request again: the device is no longer in stock, so it is refused.
  expect(call("partner", paths.assignDevices, assignment).status).toBe("failure");
});

const fresh = { serial_no: "KQ1", device_type: "Gateway 4G" };

// Mixed batches show that one bad entry stops the whole: 800110001 is the first of its stock and
// may be deleted, but 800110005 has index 4, for which stockOf sets is_editable to false.
test.each([
  ["a serial twice", "partner", paths.addDevices, { devices: [fresh, fresh] }, "failure"],
  [
    "an unknown type",
    "partner",
    paths.addDevices,
    { devices: [fresh, { serial_no: 2, device_type: "X" }] },
    "failure",
  ],
  [
    "a device from production",
    "partner",
    paths.deleteDevices,
    { device_ids: [800110001, 800110005] },
    "failure",
  ],
  ["another partner's device", "plain", paths.deleteDevices, { device_ids: [800110001] }, 403],
  ["somebody who may only view", "viewer", paths.addDevices, { devices: [fresh] }, 403],
])("%s is refused, and nothing changes", (_, login, endpoint, body, status) => {
  // Read anew for each row, so no row depends on what an earlier test left behind.
  const before = listed("partner", "unassigned");
  expect(call(login, endpoint, body).status).toBe(status);
  expect(listed("partner", "unassigned")).toEqual(before);
});
