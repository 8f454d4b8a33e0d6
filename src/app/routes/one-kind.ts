import { isEmptyObject, mapValues, omit, pickBy } from "es-toolkit";
import { type AccessKey, TemplateId, type PlanDetails, type View } from "@/data/access";
import { configurationOf, isMultiSite } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { workOrdersEnabled } from "../menus/menu";
import { below, managementPaths, plannedReports, reportPaths } from "./paths";
import type { PageKey } from "./page-keys";
import { reportProps } from "./report-props";
import { routesOf, type PageRoute, type PathTable } from "./route";
import { viewsOfConfiguration, viewsOfTemplate, type PagesOfViews } from "./views";

/** The switch of the plan that offers a view; the others come with every plan. */
const switchOfView: Partial<Record<View, keyof PlanDetails>> = {
  dashboard: "dashboard",
  "detailed-view": "detailed_view",
  "real-time": "realtime",
  "panel-view": "panel_view",
};

/** The switch of the plan that offers a management page; those of devices come with every plan. */
const switchOfPage: Partial<Record<PageKey, keyof PlanDetails>> = {
  ThingList: "thing_management",
  ThingDetails: "thing_management",
  ThingAdd: "thing_management",
  ThingConfigure: "thing_management",
  RuleManagement: "alert_management",
  UsersManagement: "user_management",
  TerritoryPage: "user_management",
  UserFullNotification: "notification",
};

/** Only the default pages know plans. */
const planOf = ({ template_id, plan_description }: AccessState) =>
  Number(template_id) === TemplateId.generator ? plan_description : undefined;

/** A missing switch is off, but a customer without any plan is not left without pages. */
function isOffered(access: AccessState, feature?: keyof PlanDetails) {
  const plan = planOf(access) ?? {};
  return !feature || isEmptyObject(plan) || Boolean(plan[feature]);
}

const hasFeature = ({ enabled_features }: AccessState, feature: AccessKey) =>
  Boolean(enabled_features?.includes(feature));

/** The pages of the live views that this customer's things have. */
function liveViews(access: AccessState): PagesOfViews {
  if (isMultiSite(access)) return { dashboard: "SiteDashboard", "panel-view": "SitePanelView" };
  const views =
    viewsOfConfiguration[configurationOf(access)] ??
    viewsOfTemplate[Number(access.template_id)] ??
    viewsOfTemplate[TemplateId.generator]!;
  return omit(views, ["asset-dashboard"]);
}

/** The live views that the customer may open: the first is the landing page. */
export const offeredViews = (access: AccessState): PagesOfViews =>
  pickBy(
    liveViews(access),
    (_page, view) =>
      isOffered(access, switchOfView[view]) &&
      (view !== "trip-view" || hasFeature(access, "AccessThingData:TripView")),
  );

function oneKindTable(access: AccessState): PathTable {
  const places = ["/dg-monitoring", ""];
  if (configurationOf(access) === "environment_monitoring") places.push("/environment-monitoring");

  const rents = hasFeature(access, "ThingsRental:ThingsRental");
  const paths: PathTable = {
    ...managementPaths,
    TripView: hasFeature(access, "AccessThingData:TripView") ? managementPaths.TripView : [],
    ServiceModule: workOrdersEnabled(access.enabled_features) ? managementPaths.ServiceModule : [],
    ...plannedReports(planOf(access)),
    RuleManagement: ["/alerts"],
    RentalSummary: rents ? ["/rental-summary"] : [],
    RentalOrderRunDetails: rents ? ["/rental-summary/order/:order_id/thing/:thing_id/run-details"] : [],
    SiteWarehouseView: isMultiSite(access) ? ["/warehouse-view"] : [],
    // one panel view for every template
    [isMultiSite(access) ? "SitePanelView" : "GeneratorPanelView"]: isOffered(access, "panel_view")
      ? ["/panel-view"]
      : [],
  };
  const table: PathTable = mapValues(paths, (own, page) =>
    isOffered(access, switchOfPage[page]) ? below(places, own!) : [],
  );
  for (const [view, page] of Object.entries(omit(offeredViews(access), ["panel-view", "trip-view"]))) {
    table[page] = below(places, [`/${view}`]);
  }
  table.DeliveryTrackingDashboard?.push(...below(places, ["/dashboard/:id/details"]));

  const [landing = "ThingList"] = Object.values(offeredViews(access));
  table[landing] = [...below(places, [""]), ...(table[landing] ?? [])];
  return table;
}

/** The pages of customers with generators, or with machines of one other kind. It is the main product; the function's name is older. */
export function buildLegacyDgRoutes(access: AccessState, windowWidth: number): PageRoute[] {
  const plan_description = planOf(access);
  return routesOf(oneKindTable(access), { windowWidth }).map((route) => ({
    ...route,
    props: { ...(route.key in reportPaths && reportProps(access)), plan_description },
  }));
}
