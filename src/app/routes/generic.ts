import { mapValues, omit, union } from "es-toolkit";
import { type AccessKey, ApplicationCode, RoleType } from "@/data/access";
import { isWiderThanPhone } from "@/data/screen";
import { genericFacts, hasSiteDashboard, isMultiSite } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { workOrdersEnabled } from "../menus/menu";
import { below, managementPaths, plannedReports, tableBelow } from "./paths";
import { reportProps } from "./report-props";
import { routesOf, type PageRoute, type PathTable } from "./route";

/** Customers have their pages at the root; who looks at a customer's things has them below this. */
const places = ["/dg-monitoring", ""];
const viewPlaces = ["/dg-monitoring/generic", "/dg-monitoring", ""];

const landingPaths = (view: string) => [
  "/dg-monitoring/",
  "/dg-monitoring/generic/",
  `/dg-monitoring/${view}`,
  `/dg-monitoring/generic/${view}`,
  "/",
  `/${view}`,
];

/** The first page and the views that only some customers have. */
function landing(access: AccessState, windowWidth: number): PathTable {
  const { singleThing, onMap } = genericFacts(access);
  if (singleThing) return { GenericDetailedView: landingPaths("detailed-view") };
  if (hasSiteDashboard(access)) {
    return { SiteDashboard: ["/dg-monitoring/", "/dg-monitoring/dashboard", "/", "/dashboard"] };
  }
  if (onMap || !isWiderThanPhone(windowWidth)) return { GenericMapView: landingPaths("map-view") };
  return { GenericPanelView: landingPaths("panel-view") };
}

function genericTable(access: AccessState, windowWidth: number): PathTable {
  const first = landing(access, windowWidth);
  if (Number(access.application_id) === ApplicationCode.environmentMonitoring) {
    for (const paths of Object.values(first)) paths.push("/environment-monitoring");
  }
  const withFeature = (feature: AccessKey, paths: string[]) =>
    access.enabled_features?.includes(feature) ? paths : [];
  const compliance = withFeature(
    "Workflow:Workflow",
    below(["/workflow/compliance"], ["", "/add", "/details"]),
  );
  const calibration = withFeature(
    "RemoteCalibration:RemoteCalibration",
    below(["/workflow/calibration"], ["", "/details"]),
  );

  const table: PathTable = {
    ...(genericFacts(access).hasAssetDashboard && {
      GenericAssetDashboard: ["/dg-monitoring/generic/asset-dashboard", "/asset-dashboard"],
    }),
    QueryStringInUrlGeneric: below(viewPlaces, ["/map-view", "/panel-view"]),
    GenericDetailedView: below(viewPlaces, ["/detailed-view"]),
    GenericRealTime: below(viewPlaces, ["/real-time"]),
    TripView: below(viewPlaces, managementPaths.TripView),
    ...tableBelow(places, {
      ...omit(managementPaths, ["TripView"]),
      ServiceModule: workOrdersEnabled(access.enabled_features) ? managementPaths.ServiceModule : [],
      ...plannedReports(access.plan_description),
      VehicleTrackingMapView: ["/tanker-truck/map-view"],
      FleetMapView: ["/fleet/map-view"],
      MultiChannelEnergyMapView: ["/energy-meter/map-view"],
      RuleManagement: ["/alerts"],
      DDS: withFeature("DDS:DDS", ["/dds"]),
      WorkFlow: compliance.length > 0 ? ["/workflow", ...compliance, ...calibration] : [],
      RemoteCalibration: calibration.length > 0 ? ["/workflow", ...calibration] : [],
      DgMorePage: ["/more"],
    }),
    ...(isMultiSite(access) && {
      SitePanelView: below(places, ["/site-panel-view"]),
      SiteWarehouseView: below(places, ["/warehouse-view"]),
    }),
  };
  // The landing page comes first: it may stand at a path that the table gives to another page.
  return { ...first, ...table, ...mapValues(first, (paths, key) => union(paths!, table[key] ?? [])) };
}

/**
 * Somebody who only carries out work orders has no other page, wherever the sign-in leads. With a map at the root, too,
 * each notification would lead there.
 */
const workOrderPaths = [
  ...below(places, ["", ...managementPaths.ServiceModule]),
  "/dg-monitoring/map-view",
  "/environment-monitoring",
];

/** The pages of customers with things of any kind. */
export function buildGenericDgRoutes(access: AccessState, windowWidth: number): PageRoute[] {
  const onlyWorkOrders = Number(access.logged_in_user_role_type) === RoleType.fuelDelivery;
  const table = onlyWorkOrders ? { ServiceModule: workOrderPaths } : genericTable(access, windowWidth);
  const props = reportProps(access);
  return routesOf(table, { windowWidth }).map((route) => ({ ...route, props }));
}
