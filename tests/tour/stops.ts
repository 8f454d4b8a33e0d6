import type { BuiltPage } from "@/app/routes/pages";

export interface Stop {
  /** Who signs in: one of the demo platform's accounts. */
  account: string;
  address: string;
  /** Stands on the page once it has its data, at both widths. */
  shows?: string | RegExp;
  /** The page asks the platform for nothing, so nothing can fail. */
  asksNothing?: true;
}

/** Where each page is met. A page with several faces has several stops. */
export const stops: Record<BuiltPage, Stop | Stop[]> = {
  DgInIotPages: { account: "partner", address: "/iot-platform/dg-monitoring/panel-view" },
  DashboardClubbed: { account: "partner", address: "/" },
  MorePage: { account: "partner", address: "/iot-platform/more", asksNothing: true },
  DgMorePage: { account: "generators", address: "/more", asksNothing: true },
  GeneratorDashboard: { account: "generators", address: "/dashboard" },
  CompressorDashboard: { account: "compressors", address: "/dashboard" },
  FuelTankDashboard: { account: "tanks", address: "/dashboard" },
  DashboardTemplate24: { account: "mills", address: "/dashboard" },
  GenericAssetDashboard: { account: "dunmere", address: "/asset-dashboard" },
  GenericDetailedView: { account: "generic", address: "/detailed-view" },
  GeneratorPanelView: { account: "generators", address: "/panel-view" },
  PanelViewTemplate24: { account: "mills", address: "/panel-view" },
  PanelViewTemplate21: { account: "tanks", address: "/panel-view" },
  GenericPanelView: { account: "generic", address: "/panel-view" },
  QueryStringInUrlGeneric: { account: "generic", address: "/panel-view" },
};
