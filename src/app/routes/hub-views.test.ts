/*
 * Pins down which page key each view name resolves to for a pair of thing kind and template, and
 * which names the hub accepts at all. Each row of the table feeds `pageOfView` once per name in
 * `views`, and the answers are compared as one object. A second test asks `isHubView`, which is
 * given neither kind nor template. Both run on the imported view tables, so a change in those
 * shows here.
 */
import { expect, test } from "vitest";
import { isHubView, pageOfView } from "./hub-views";

const views = ["dashboard", "map-view", "panel-view", "detailed-view", "real-time", "asset-dashboard"];

// The numbers are the thing type, then the customer's template. The row with 99 shows that the
// shared map is chosen before the template is looked up: without views for 99, only `map-view`
// still has a page.
test.each<[string, number, number | undefined, Record<string, string>]>([
  [
    "generators",
    18,
    17,
    {
      dashboard: "GeneratorDashboard",
      "map-view": "GeneratorMapView",
      "panel-view": "GeneratorPanelView",
      "detailed-view": "DetailedViewTemplate17",
      "real-time": "RealTimeViewTemplate17",
      "asset-dashboard": "GenericAssetDashboard",
    },
  ],
  [
    "generators of cell towers",
    18,
    19,
    {
      dashboard: "GeneratorDashboard",
      "map-view": "GeneratorMapView",
      "panel-view": "GeneratorPanelView",
      "detailed-view": "CellTowerDetailedView",
    },
  ],
  [
    "generators watched for their fuel",
    18,
    21,
    {
      dashboard: "FuelTankDashboard",
      "map-view": "GeneratorMapView",
      "panel-view": "PanelViewTemplate21",
      "detailed-view": "FuelTankDetailedView",
    },
  ],
  [
    "generators of the variant set",
    18,
    24,
    {
      dashboard: "DashboardTemplate24",
      "panel-view": "PanelViewTemplate24",
      "detailed-view": "DetailedViewTemplate24",
      "real-time": "RealTimeViewTemplate24",
    },
  ],
  ["generators with an unknown set", 18, 99, { "map-view": "GeneratorMapView" }],
  ["fuel tanks", 71, 17, { dashboard: "GeneratorDashboard", "map-view": "GeneratorMapView" }],
  [
    "compressors",
    73,
    17,
    {
      dashboard: "CompressorDashboard",
      "map-view": "GeneratorMapView",
      "detailed-view": "CompressorDetailedView",
    },
  ],
  [
    "compressors beside generators of the variant set",
    73,
    24,
    { dashboard: "CompressorDashboard", "detailed-view": "CompressorDetailedView" },
  ],
  [
    "electrical machines",
    78,
    undefined,
    { "map-view": "EnergyMeterMapView", "real-time": "MainsRealTimeView" },
  ],
  [
    "vehicles",
    67,
    17,
    {
      "map-view": "GenericMapView",
      "panel-view": "GenericPanelView",
      "detailed-view": "GenericDetailedView",
      "real-time": "GenericRealTime",
      "asset-dashboard": "GenericAssetDashboard",
    },
  ],
  ["air-quality stations", 42, undefined, { dashboard: "EnvironmentDashboard" }],
])("a partner's views of %s", (_name, thing_type, template_id, pages) => {
  // `toEqual` ignores keys whose value is undefined, so a row simply leaves out the views without
  // a page; a page that the row doesn't list still fails.
  expect(Object.fromEntries(views.map((view) => [view, pageOfView(view, thing_type, template_id)]))).toEqual(
    pages,
  );
});

test("the hub serves its views and sections, and no other name", () => {
  // `trip-view` and `reports` pass as sections, `dashboard` and `map-view` through the tables of
  // pages.
  expect(
    ["dashboard", "trip-view", "map-view", "reports", "elsewhere"].map((view) => isHubView(view)),
  ).toEqual([true, true, true, true, false]);
});
