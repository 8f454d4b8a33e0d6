import { expect, test } from "vitest";
import { eventViewerOf, vendorTargetOf, workOrderPath } from "./requests";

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
