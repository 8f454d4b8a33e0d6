import type { BuiltPage } from "@/app/routes/pages";

export interface Stop {
  /** Who signs in: one of the demo platform's accounts. */
  account: string;
  address: string;
  /** Stands on the page once it has its data, at both widths. */
  shows?: string | RegExp;
  /** The page asks the platform for nothing, so nothing can fail. */
  asksNothing?: true;
  /** Requests that still pass while the others are refused, so that a failure deeper in the page is met. */
  allows?: RegExp;
  /** The page that the address leads to, where this one is only ever a part of another. */
  within?: BuiltPage;
}

/** Where each page is met. A page with several faces has several stops. */
export const stops: Record<BuiltPage, Stop | Stop[]> = {
  DgInIotPages: { account: "partner", address: "/iot-platform/dg-monitoring/panel-view" },
  DashboardClubbed: { account: "partner", address: "/" },
  MorePage: { account: "partner", address: "/iot-platform/more", asksNothing: true },
  CustomReport: { account: "generators", address: "/reports/custom-reports", shows: "Parameter Selected" },
  DgMorePage: { account: "generic", address: "/more", asksNothing: true },
  GeneratorDashboard: { account: "generators", address: "/dashboard", shows: "Not Connected" },
  CompressorDashboard: { account: "compressors", address: "/dashboard", shows: "Not Connected" },
  FuelTankDashboard: { account: "tanks", address: "/dashboard", shows: "All DGs" },
  DashboardTemplate24: { account: "mills", address: "/dashboard", shows: "Not Connected" },
  GenericAssetDashboard: { account: "dunmere", address: "/asset-dashboard" },
  GenericDetailedView: [
    { account: "generic", address: "/detailed-view", allows: /things\/list/ },
    { account: "water", address: "/detailed-view", shows: "Max Current for the day" },
    { account: "pellmora", address: "/detailed-view" },
  ],
  GenericRealTime: [
    { account: "generic", address: "/real-time", shows: "Analog View" },
    { account: "dunmere", address: "/real-time", shows: "Last Fuel Filled" },
  ],
  RealTimeViewTemplate17: { account: "generators", address: "/real-time", shows: "Last Fuel Filled" },
  RealTimeViewTemplate24: { account: "mills", address: "/real-time", shows: "Lifetime Runhour" },
  MainsRealTimeView: { account: "machines", address: "/real-time", shows: "Active Power" },
  DetailedViewTemplate17: { account: "generators", address: "/detailed-view", shows: "Estimated Runhour" },
  DetailedViewTemplate24: { account: "mills", address: "/detailed-view", shows: "Lube Oil Pressure" },
  CompressorDetailedView: { account: "compressors", address: "/detailed-view", shows: "Engine Oil Pressure" },
  FuelTankDetailedView: { account: "tanks", address: "/detailed-view", shows: "Estimated Runhour" },
  CellTowerDetailedView: { account: "towers", address: "/detailed-view", shows: "Mains Details" },
  GeneratorPanelView: { account: "generators", address: "/panel-view", shows: "Lifetime Runhour" },
  PanelViewTemplate24: {
    account: "owner",
    address: "/kelvra-x/dg-monitoring/panel-view?thing_type=18&client_id=3004",
  },
  PanelViewTemplate21: {
    account: "owner",
    address: "/kelvra-x/dg-monitoring/panel-view?thing_type=18&client_id=3003",
  },
  GenericPanelView: {
    account: "generic",
    address: "/panel-view",
    shows: "Detailed View",
    allows: /things\/list/,
    within: "QueryStringInUrlGeneric",
  },
  GeneratorMapView: [
    { account: "generators", address: "/map-view", shows: "All Things" },
    {
      account: "partner",
      address: "/iot-platform/dg-monitoring/map-view?thing_type=18",
      shows: "All Things",
    },
  ],
  GenericMapView: [
    { account: "generic", address: "/map-view", shows: "Uran Flow Meter 2" },
    { account: "pellmora", address: "/map-view", shows: /\d+ AQI/ },
  ],
  QueryStringInUrlGeneric: { account: "pellmora", address: "/panel-view" },
  DailyReports: { account: "meterreadings", address: "/reports/template-reports", shows: "Total Runhour" },
  YesterdayDailyFaultReport: {
    account: "meterreadings",
    address: "/reports/yesterday-data-reports",
    shows: "Your report is saved as",
  },
  FaultReports: { account: "lean", address: "/reports/fault-reports", shows: "Total fault count" },
  ParameterReports: {
    account: "generators",
    address: "/reports/parameter-reports",
    shows: "Total Fuel Consumption",
  },
  FleetDailyReports: { account: "generic", address: "/reports/fleet/daily-reports", shows: "Select things" },
  TankerTruckVehicleDailyReports: {
    account: "generic",
    address: "/reports/vehicle/daily-reports",
    shows: "Total Distance",
  },
  ReportTemplates: [
    { account: "generators", address: "/reports", shows: "Critical Trends Report" },
    { account: "partner", address: "/iot-platform/dg-monitoring/reports", shows: "Custom Report" },
  ],
  PartnerReportTemplates: {
    account: "partner",
    address: "/iot-platform/dg-monitoring/oem-reports",
    shows: "DG Status Report",
  },
  NewReportTemplates: { account: "partner", address: "/iot-platform/reports", shows: "Custom Report" },
};
