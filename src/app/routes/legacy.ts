import { isEmptyObject, omit, pickBy } from "es-toolkit";
import { TemplateId, type PlanDetails, type View } from "@/data/access";
import { configurationOf, isMultiSite } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { below, managementPaths, reportPaths, tableBelow } from "./paths";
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

/**
 * Only the default pages know plans. There a missing switch is off, but a customer without any
 * plan is not left without pages.
 */
export function isOffered({ template_id, plan_description = {} }: AccessState, feature?: keyof PlanDetails) {
  const hasPlan = Number(template_id) === TemplateId.generator && !isEmptyObject(plan_description);
  return !feature || !hasPlan || Boolean(plan_description[feature]);
}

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
      (view !== "trip-view" || Boolean(access.enabled_features?.includes("AccessThingData:TripView"))),
  );

function legacyTable(access: AccessState): PathTable {
  const places = ["/dg-monitoring", ""];
  if (configurationOf(access) === "environment_monitoring") places.push("/environment-monitoring");

  const table: PathTable = tableBelow(places, {
    ...managementPaths,
    ...reportPaths,
    RuleManagement: ["/alerts"],
    RentalSummary: ["/rental-summary"],
    RentalOrderRunDetails: ["/rental-summary/order/:order_id/thing/:thing_id/run-details"],
    SiteWarehouseView: isMultiSite(access) ? ["/warehouse-view"] : [],
    // one panel view for every template
    [isMultiSite(access) ? "SitePanelView" : "GeneratorPanelView"]: ["/panel-view"],
  });
  for (const [view, page] of Object.entries(omit(liveViews(access), ["panel-view", "trip-view"]))) {
    table[page] = below(places, [`/${view}`]);
  }
  table.DeliveryTrackingDashboard?.push(...below(places, ["/dashboard/:id/details"]));

  const [landing = "ThingList"] = Object.values(offeredViews(access));
  table[landing] = [...below(places, [""]), ...(table[landing] ?? [])];
  return table;
}

/** The pages of customers with generators, or with machines of one other kind. */
export function buildLegacyDgRoutes(access: AccessState, windowWidth: number): PageRoute[] {
  const plan_description =
    Number(access.template_id) === TemplateId.generator ? access.plan_description : undefined;
  return routesOf(legacyTable(access), { windowWidth }).map((route) => ({
    ...route,
    props: { ...(route.key in reportPaths && reportProps(access)), plan_description },
  }));
}
