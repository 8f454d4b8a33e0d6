import { compact } from "es-toolkit";
import { CustomerSpecificIds, RoleType, type MenuEntry } from "@/data/access";
import { kindOf } from "@/data/categories/kinds";
import type { Thing } from "@/data/records";
import { genericFacts, hasSiteDashboard } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { alerts, notifications, pathOf, reports, things, users, workOrders } from "./customer-entries";
import { holds, menuData, workOrdersEnabled, type Menus } from "./menu";

/** Makes trips, too; the application knows nothing else of it. */
const OTHER_VEHICLE = 88;
const makesTrips = ({ category }: Thing) =>
  kindOf(category)?.views?.includes("trip-view") || Number(category) === OTHER_VEHICLE;

function genericEntries(access: AccessState): { side: MenuEntry[]; phone: MenuEntry[] } {
  const features = access.enabled_features;
  const view = (path: string) => pathOf(access, path, "/dg-monitoring/generic/");

  const orders = workOrdersEnabled(features) && workOrders(pathOf(access, "work-orders"));
  if (Number(access.logged_in_user_role_type) === RoleType.fuelDelivery) {
    return { side: compact([orders]), phone: compact([orders]) };
  }

  const { singleThing, onMap } = genericFacts(access);
  const hasMapEntry = onMap && !singleThing;
  const hasTrips =
    CustomerSpecificIds.tripVendors.some((id) => id === Number(access.vendor_id)) &&
    access.things_list?.things?.some(makesTrips);

  const dashboard = hasSiteDashboard(access) && {
    key: "dashboard",
    translate_key: "dashboard",
    icon_type: "layout",
    page_name: "Dashboard",
    url: pathOf(access, "dashboard"),
  };
  const map = { key: "map-view", translate_key: "map_view", url: view("map-view") };
  const panel = { key: "panel-view", translate_key: "panel_view", icon_type: "minus-square" };
  const hasCompliance = holds(features, "Workflow:Workflow");
  const workflow = (hasCompliance || holds(features, "RemoteCalibration:RemoteCalibration")) && {
    key: "workflow",
    translate_key: "workflow",
    icon_type: "project",
    page_name: "Work Flow",
    url: pathOf(access, hasCompliance ? "workflow/compliance" : "workflow/calibration?page=1"),
  };
  const displayBoards = holds(features, "DDS:DDS") && {
    key: "dds",
    translate_key: "dds",
    icon_type: "pic-center",
    page_name: "DDS",
    url: pathOf(access, "dds"),
  };

  return {
    side: compact([
      dashboard,
      hasMapEntry && { ...map, icon_type: "environment", page_name: "Map View" },
      singleThing
        ? { ...panel, page_name: "Detailed View", url: view("detailed-view") }
        : { ...panel, page_name: "Panel View", url: view("panel-view?view=panel") },
      hasTrips && {
        key: "trip-view",
        translate_key: "trip_view",
        icon_type: "profile",
        page_name: "Trip View",
        url: view("trip-view/trips"),
      },
      orders,
      workflow,
      displayBoards,
      reports(access),
      things(access),
      alerts(access),
      users(access),
      notifications(access),
    ]),
    phone: compact([
      dashboard,
      { ...map, icon_type: hasMapEntry ? "environment" : "fund", page_name: "Views" },
      workflow,
      displayBoards,
      reports(access),
      {
        key: "more",
        translate_key: "more",
        icon_type: "menu",
        page_name: "More",
        url: pathOf(access, "more"),
      },
    ]),
  };
}

/** The menus of customers with things of any kind. */
export function buildGenericMenu(access: AccessState): Menus {
  const { side, phone } = genericEntries(access);
  return {
    head_side_object_data: menuData(access, side, phone),
    app_name: "dg-monitoring",
  };
}
