import { afterEach, expect, test, vi } from "vitest";
import type { AccessKey } from "../records/access";

const seesThings: AccessKey[] = ["AccessThingData:AccessThingData"];
const screenWidth = window.innerWidth;

/** A run of the application on a screen of this width. */
async function startOn(width: number) {
  vi.resetModules();
  window.innerWidth = width;
  return import("./views");
}
afterEach(() => void (window.innerWidth = screenWidth));

test("a phone shows display boards on the map, not in the detailed view", async () => {
  const onDesk = await startOn(1440);
  expect(onDesk.supportedViewsPage({}, "detailed-view", [85, 18])).toBe(85);
  const onPhone = await startOn(390);
  expect(onPhone.supportedViewsPage({}, "detailed-view", [85, 18])).toBe(18);
  expect(onPhone.viewThingCategories()["map-view"]).toContain(85);
  // a phone that is turned stays a phone
  window.innerWidth = 1440;
  expect(onPhone.supportedViewsPage({}, "detailed-view", [85, 18])).toBe(18);
});

test("trips are a feature of their own", async () => {
  const { supportedViewsPage } = await startOn(1440);
  const things = { availableThingCats: [71, 18] };
  expect(supportedViewsPage(things, "trip-view")).toBe(false);
  expect(supportedViewsPage({ ...things, enabled_features: seesThings }, "trip-view")).toBe(false);
  expect(supportedViewsPage({ ...things, enabled_features: ["AccessThingData:TripView"] }, "trip-view")).toBe(
    18,
  );
});

test.each([
  ["who only rents out, with things that send data", [4], true, seesThings, true],
  ["who only rents out, without", [4], false, seesThings, false],
  ["who also has customers of the own", [4, 5], false, seesThings, true],
  ["without the feature", [2], true, [], false],
])("data access of a partner %s", async (_name, customer_type, is_iot_enabled, enabled_features, allowed) => {
  const { viewDataAccess } = await startOn(1440);
  expect(viewDataAccess({ customer_type, is_iot_enabled, enabled_features })).toBe(allowed);
});
