import { expect, test } from "vitest";
import { isHubView, pageOfView } from "./hub-views";

test.each([
  ["dashboard", 18, 17, "GeneratorDashboard"],
  ["detailed-view", 18, 19, "CellTowerDetailedView"],
  ["real-time", 18, 19, undefined],
  ["map-view", 18, 21, "GeneratorMapView"],
  ["map-view", 18, 24, undefined],
  ["panel-view", 18, 99, undefined],
  ["detailed-view", 71, 17, undefined],
  ["detailed-view", 73, 24, "CompressorDetailedView"],
  ["real-time", 78, undefined, "MainsRealTimeView"],
  ["panel-view", 67, 17, "GenericPanelView"],
  ["dashboard", 42, undefined, "EnvironmentDashboard"],
  ["map-view", 42, undefined, undefined],
])("%s of things of type %s with template %s: %s", (view, thing_type, template_id, page) => {
  expect(pageOfView(view, thing_type, template_id)).toBe(page);
});

test("the hub serves its views and sections, and no other name", () => {
  expect(
    ["dashboard", "trip-view", "map-view", "reports", "elsewhere"].map((view) => isHubView(view)),
  ).toEqual([true, true, true, true, false]);
});
