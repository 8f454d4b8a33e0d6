import { expect, test } from "vitest";
import type { AccessKey } from "@/data/access";
import { noAccess, type AccessState } from "../access/state";
import { buildRoutes } from "../routes";
import { thingPath } from "./thing-path";

const seesThings: AccessKey[] = ["AccessThingData:AccessThingData"];
const customer = { application_id: 16, client_id: 5, logged_in_user_client_id: 5 };
const partner = { application_id: 17, client_id: 1100, enabled_features: seesThings };
const hubQuery = "?thing_type=78&is_rental=false&client_id=5&end_iot_views=1&thing_id=7";

test.each<[string, Partial<AccessState>, number, string | undefined]>([
  ["a generator", customer, 18, "/detailed-view/?thing_id=7"],
  ["a fuel tank beside generators", customer, 71, "/map-view/?thing_id=7"],
  [
    "a generator's place on the map, where the plan has no details",
    { ...customer, template_id: 17, plan_description: { dashboard: true } },
    18,
    "/map-view/?thing_id=7",
  ],
  [
    "a vehicle among things of any kind",
    { ...customer, isGenericApp: true },
    67,
    "/detailed-view/?thing_id=7",
  ],
  [
    "a customer's machine without a detailed view",
    partner,
    78,
    `/iot-platform/dg-monitoring/map-view${hubQuery}`,
  ],
  ["a customer's machine, for who sees no data", { ...partner, enabled_features: [] }, 78, undefined],
])("an event leads to %s", (_name, facts, category, path) => {
  const things = [
    { id: 6, name: "", category: 42, customer_id: 4, vendor_id: 1100 },
    { id: 7, name: "", category, customer_id: 5, vendor_id: 1100 },
  ];
  const things_list = { things };
  const access = { ...noAccess, ...facts, things_list };
  expect(thingPath(access, buildRoutes(access, { windowWidth: 1440 }), 7)).toBe(path);
});

test("an event of a rented machine leads its partner to the customer who has it now", () => {
  const rented = { is_rental: 1, current_assigned_customer: 5 };
  const things = [{ id: 7, name: "", category: 78, customer_id: 1100, vendor_id: 1100, ...rented }];
  const access = { ...noAccess, ...partner, things_list: { things } };
  expect(thingPath(access, buildRoutes(access, { windowWidth: 1440 }), 7)).toBe(
    "/iot-platform/dg-monitoring/map-view?thing_type=78&is_rental=true&client_id=5&end_iot_views=1&thing_id=7",
  );
});
