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
  QueryStringInUrlGeneric: () =>
    import("@/monitoring/QueryStringInUrlGeneric").then((module) => module.QueryStringInUrlGeneric),
} satisfies Partial<Record<PageKey, PageLoader>>;

/** Each of these has its stop in the tour of pages (`tests/tour/stops.ts`). */
export type BuiltPage = keyof typeof built;

export const pages: Partial<Record<PageKey, PageLoader>> = built;
