import { TemplateId, type View } from "@/data/access";
import type { MenuConfiguration } from "../access/customer-facts";
import type { PageKey } from "./page-keys";

/** Which page shows each live view, in the order of the menu. */
export type PagesOfViews = Partial<Record<View, PageKey>>;

/** The views of generators, by the template of the customer's pages. */
export const viewsOfTemplate: Record<number, PagesOfViews> = {
  [TemplateId.generator]: {
    dashboard: "GeneratorDashboard",
    "map-view": "GeneratorMapView",
    "panel-view": "GeneratorPanelView",
    "detailed-view": "DetailedViewTemplate17",
    "real-time": "RealTimeViewTemplate17",
    "asset-dashboard": "GenericAssetDashboard",
    "trip-view": "TripView",
  },
  [TemplateId.cellTower]: {
    dashboard: "GeneratorDashboard",
    "map-view": "GeneratorMapView",
    "panel-view": "GeneratorPanelView",
    "detailed-view": "CellTowerDetailedView",
  },
  [TemplateId.fuelTank]: {
    dashboard: "FuelTankDashboard",
    "map-view": "GeneratorMapView",
    "panel-view": "PanelViewTemplate21",
    "detailed-view": "FuelTankDetailedView",
  },
  [TemplateId.variant]: {
    dashboard: "DashboardTemplate24",
    "panel-view": "PanelViewTemplate24",
    "detailed-view": "DetailedViewTemplate24",
    "real-time": "RealTimeViewTemplate24",
  },
};

/** The views of things of any kind, beside each other in one list. */
export const viewsOfAnyThing: PagesOfViews = {
  "map-view": "GenericMapView",
  "panel-view": "GenericPanelView",
  "detailed-view": "GenericDetailedView",
  "real-time": "GenericRealTime",
  "asset-dashboard": "GenericAssetDashboard",
};

/** The views of everything else. */
export const viewsOfConfiguration: Partial<Record<MenuConfiguration, PagesOfViews>> = {
  compressor: {
    dashboard: "CompressorDashboard",
    "map-view": "GeneratorMapView",
    "detailed-view": "CompressorDetailedView",
  },
  electrical_machines: { "map-view": "EnergyMeterMapView", "real-time": "MainsRealTimeView" },
  energy_meter: { "map-view": "MultiChannelEnergyMapView" },
  fleet_monitoring: { "map-view": "FleetMapView", "trip-view": "TripView" },
  tanker_monitoring: { "map-view": "VehicleTrackingMapView", "trip-view": "TripView" },
  environment_monitoring: { dashboard: "EnvironmentDashboard" },
  pollution_monitoring: {},
  delivery_tracking: { dashboard: "DeliveryTrackingDashboard" },
};
