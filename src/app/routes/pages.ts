import type { JSXElementConstructor } from "react";
import type { PageProps } from "@/data/access";
import type { PageKey } from "./page-keys";

/** Fetches a page's code. */
export type PageLoader = () => Promise<JSXElementConstructor<PageProps>>;

/**
 * The pages that are built: a page stands under its paths, and in the menus, from the moment its
 * line stands here. Its code is fetched when the page is first shown.
 *
 *   TripView: () => import("@/fleet/trips/TripView").then((module) => module.TripView),
 */
const built = {
  DgInIotPages: () => import("../hub/DgInIotPages").then((module) => module.DgInIotPages),
  DashboardClubbed: () => import("../clubbed/DashboardClubbed").then((module) => module.DashboardClubbed),
  MorePage: () => import("../more/MorePage").then((module) => module.MorePage),
  DgMorePage: () => import("../more/DgMorePage").then((module) => module.DgMorePage),
  GeneratorDashboard: () =>
    import("@/monitoring/dashboards/generator/GeneratorDashboard").then(
      (module) => module.GeneratorDashboard,
    ),
  CompressorDashboard: () =>
    import("@/monitoring/dashboards/compressor/CompressorDashboard").then(
      (module) => module.CompressorDashboard,
    ),
  FuelTankDashboard: () =>
    import("@/monitoring/dashboards/fuel-tank/FuelTankDashboard").then((module) => module.FuelTankDashboard),
  DashboardTemplate24: () =>
    import("@/monitoring/dashboards/template-24/DashboardTemplate24").then(
      (module) => module.DashboardTemplate24,
    ),
  GenericAssetDashboard: () =>
    import("@/monitoring/dashboards/asset-dashboard/GenericAssetDashboard").then(
      (module) => module.GenericAssetDashboard,
    ),
  GenericDetailedView: () =>
    import("@/monitoring/detailed-view/GenericDetailedView").then((module) => module.GenericDetailedView),
  GenericRealTime: () =>
    import("@/monitoring/real-time/GenericRealTime").then((module) => module.GenericRealTime),
  RealTimeViewTemplate17: () =>
    import("@/monitoring/real-time/RealTimeViewTemplate17").then((module) => module.RealTimeViewTemplate17),
  RealTimeViewTemplate24: () =>
    import("@/monitoring/real-time/RealTimeViewTemplate24").then((module) => module.RealTimeViewTemplate24),
  MainsRealTimeView: () =>
    import("@/monitoring/real-time/MainsRealTimeView").then((module) => module.MainsRealTimeView),
  DetailedViewTemplate17: () =>
    import("@/monitoring/templates/DetailedViewTemplate17").then((module) => module.DetailedViewTemplate17),
  DetailedViewTemplate24: () =>
    import("@/monitoring/templates/DetailedViewTemplate24").then((module) => module.DetailedViewTemplate24),
  CompressorDetailedView: () =>
    import("@/monitoring/templates/CompressorDetailedView").then((module) => module.CompressorDetailedView),
  FuelTankDetailedView: () =>
    import("@/monitoring/templates/FuelTankDetailedView").then((module) => module.FuelTankDetailedView),
  CellTowerDetailedView: () =>
    import("@/monitoring/templates/cell-tower/CellTowerDetailedView").then(
      (module) => module.CellTowerDetailedView,
    ),
  GeneratorPanelView: () =>
    import("@/monitoring/dashboards/panel-views/generator/GeneratorPanelView").then(
      (module) => module.GeneratorPanelView,
    ),
  PanelViewTemplate24: () =>
    import("@/monitoring/dashboards/panel-views/generator/PanelViewTemplate24").then(
      (module) => module.PanelViewTemplate24,
    ),
  PanelViewTemplate21: () =>
    import("@/monitoring/dashboards/panel-views/generator/PanelViewTemplate21").then(
      (module) => module.PanelViewTemplate21,
    ),
  GenericPanelView: () =>
    import("@/monitoring/dashboards/panel-views/generic/GenericPanelView").then(
      (module) => module.GenericPanelView,
    ),
  GeneratorMapView: () =>
    import("@/monitoring/maps/generator/GeneratorMapView").then((module) => module.GeneratorMapView),
  GenericMapView: () =>
    import("@/monitoring/maps/generic/GenericMapView").then((module) => module.GenericMapView),
  QueryStringInUrlGeneric: () =>
    import("@/monitoring/QueryStringInUrlGeneric").then((module) => module.QueryStringInUrlGeneric),
  DailyReports: () => import("@/reports/generator/DailyReports").then((module) => module.DailyReports),
  YesterdayDailyFaultReport: () =>
    import("@/reports/generator/YesterdayDailyFaultReport").then(
      (module) => module.YesterdayDailyFaultReport,
    ),
  FaultReports: () => import("@/reports/generator/FaultReports").then((module) => module.FaultReports),
  ParameterReports: () =>
    import("@/reports/generator/ParameterReports").then((module) => module.ParameterReports),
  DgRunReports: () => import("@/reports/generator/DgRunReports").then((module) => module.DgRunReports),
  CompDailyReports: () =>
    import("@/reports/generator/CompDailyReports").then((module) => module.CompDailyReports),
  CompDgRunReports: () =>
    import("@/reports/generator/CompDgRunReports").then((module) => module.CompDgRunReports),
  FleetTripDetails: () =>
    import("@/reports/assets/one-trip/TripDetails").then((module) => module.FleetTripDetails),
  TankerTruckTripDetails: () =>
    import("@/reports/assets/one-trip/TripDetails").then((module) => module.TankerTruckTripDetails),
  ElectricalMachinesTripReports: () =>
    import("@/reports/assets/trips/ElectricalMachinesTripReports").then(
      (module) => module.ElectricalMachinesTripReports,
    ),
  FleetTripReports: () =>
    import("@/reports/assets/trips/FleetTripReports").then((module) => module.FleetTripReports),
  TankerTruckTripReports: () =>
    import("@/reports/assets/trips/TankerTruckTripReports").then((module) => module.TankerTruckTripReports),
  FleetDailyReports: () =>
    import("@/reports/assets/vehicles/FleetDailyReports").then((module) => module.FleetDailyReports),
  TankerTruckVehicleDailyReports: () =>
    import("@/reports/assets/vehicles/TankerTruckVehicleDailyReports").then(
      (module) => module.TankerTruckVehicleDailyReports,
    ),
  CustomReport: () => import("@/reports/custom/CustomReport").then((module) => module.CustomReport),
  ReportTemplates: () => import("@/reports/landing/ReportTemplates").then((module) => module.ReportTemplates),
  PartnerReportTemplates: () =>
    import("@/reports/landing/PartnerReportTemplates").then((module) => module.PartnerReportTemplates),
  NewReportTemplates: () =>
    import("../reports-section/NewReportTemplates").then((module) => module.NewReportTemplates),
} satisfies Partial<Record<PageKey, PageLoader>>;

/** Each of these has its stop in the tour of pages (`tests/tour/stops.ts`). */
export type BuiltPage = keyof typeof built;

export const pages: Partial<Record<PageKey, PageLoader>> = built;
