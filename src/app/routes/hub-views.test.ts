import { expect, test } from "vitest";
import { isHubView, pageOfView } from "./hub-views";

const views = ["dashboard", "map-view", "panel-view", "detailed-view", "real-time", "asset-dashboard"];

test.each<[string, number, number | undefined, (string | undefined)[]]>([
  [
    "generators",
    18,
    17,
    [
      "GeneratorDashboard",
      "GeneratorMapView",
      "GeneratorPanelView",
      "DetailedViewTemplate17",
      "RealTimeViewTemplate17",
      "GenericAssetDashboard",
    ],
  ],
  [
    "generators of cell towers",
    18,
    19,
    ["GeneratorDashboard", "GeneratorMapView", "GeneratorPanelView", "CellTowerDetailedView"],
  ],
  [
    "generators watched for their fuel",
    18,
    21,
    ["FuelTankDashboard", "GeneratorMapView", "PanelViewTemplate21", "FuelTankDetailedView"],
  ],
  [
    "generators of the variant set",
    18,
    24,
    [
      "DashboardTemplate24",
      undefined,
      "PanelViewTemplate24",
      "DetailedViewTemplate24",
      "RealTimeViewTemplate24",
    ],
  ],
  ["generators with an unknown set", 18, 99, [undefined, "GeneratorMapView"]],
  ["fuel tanks", 71, 17, ["GeneratorDashboard", "GeneratorMapView"]],
  ["compressors", 73, 17, ["CompressorDashboard", "GeneratorMapView", undefined, "CompressorDetailedView"]],
  [
    "electrical machines",
    78,
    undefined,
    [undefined, "EnergyMeterMapView", undefined, undefined, "MainsRealTimeView"],
  ],
  [
    "vehicles",
    67,
    17,
    [
      undefined,
      "GenericMapView",
      "GenericPanelView",
      "GenericDetailedView",
      "GenericRealTime",
      "GenericAssetDashboard",
    ],
  ],
  ["air-quality stations", 42, undefined, ["EnvironmentDashboard"]],
])("a partner's views of %s", (_name, thing_type, template_id, pages) => {
  expect(views.map((view) => pageOfView(view, thing_type, template_id))).toEqual([
    ...pages,
    ...Array<undefined>(views.length - pages.length).fill(undefined),
  ]);
});

test("the hub serves its views and sections, and no other name", () => {
  expect(
    ["dashboard", "trip-view", "map-view", "reports", "elsewhere"].map((view) => isHubView(view)),
  ).toEqual([true, true, true, true, false]);
});
