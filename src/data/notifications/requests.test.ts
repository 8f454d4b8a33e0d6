import { afterEach, expect, test, vi } from "vitest";
import { eventViewerOf, requestEvents, vendorTargetOf, workOrderPath } from "./requests";

afterEach(() => void vi.unstubAllGlobals());

test.each([
  ["a customer their own events", 3001, 16, "/clients/3001/applications/16/events/list?get_details=true"],
  [
    "a partner the events of the chosen customer",
    1100,
    17,
    "/vendors/1100/clients/3002/applications/16/events/list?get_details=true",
  ],
])("the notifications page shows %s", async (_name, client_id, application_id, path) => {
  const fetch = vi.fn(async (_address: string) => Response.json({ status: "success", events: [] }));
  vi.stubGlobal("fetch", fetch);
  const choice = { application: 16, customer: 3002 };
  await requestEvents(eventViewerOf(client_id, application_id), choice, { get_details: true });
  const address = fetch.mock.lastCall![0];
  expect(address.slice(address.search(/\/(clients|vendors)\//))).toBe(path);
});

test.each([
  ["the owner, nobody chosen", 1, 12, {}, ["all", 16, 0]],
  ["the owner, a partner", 1, 12, { partner: 1100 }, ["all", 16, 1100]],
  ["the owner, a customer alone", 1, 12, { customer: 3001 }, [3001, 16, 1]],
  ["the owner, both", 1, 12, { partner: 1100, customer: 3001 }, [3001, 16, 1100]],
  ["a partner", 1100, 17, {}, ["all", 16, 1100]],
  ["a partner, a customer", 1100, 17, { customer: 3001 }, [3001, 16, 1100]],
  ["the rental store", 2067, 17, {}, [2067, "all", 2067]],
])("events are asked for under client, application and vendor: %s", (_name, client, app, choice, target) => {
  const found = vendorTargetOf(eventViewerOf(client, app), { application: 16, ...choice });
  expect([found.client_id, found.application_id, found.vendor_id]).toEqual(target);
});

test.each([
  [12, "/kelvra-x/work-orders?id=9"],
  [17, "/iot-platform/work-orders?id=9"],
  [16, "/dg-monitoring/work-orders?id=9"],
])(
  "in application %i an event leads to its work order at %s, if the user has that page",
  (application, path) => {
    const viewer = eventViewerOf(5, application);
    expect(workOrderPath(viewer, 9, () => true)).toBe(path);
    expect(workOrderPath(viewer, 9, () => false)).toBeUndefined();
  },
);
