import { compact, isEmptyObject } from "es-toolkit";
import type { MenuEntry, View } from "@/data/access";
import { configurationOf, type MenuConfiguration } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { offeredViews } from "../routes/one-kind";
import type { PageKey } from "../routes/page-keys";
import {
  alerts,
  allReports,
  notifications,
  pathOf,
  reports,
  things,
  users,
  workOrders,
} from "./customer-entries";
import { holds, menuData, workOrdersEnabled, type Menus } from "./menu";

const appearanceOfView: Partial<Record<View, [icon_type: string, page_name: string]>> = {
  dashboard: ["layout", "Dashboard"],
  "map-view": ["environment", "Map View"],
  "panel-view": ["minus-square", "Panel View"],
  "detailed-view": ["fund", "Detailed View"],
  "real-time": ["desktop", "Real Time"],
  "trip-view": ["profile", "Trip View"],
};

const withTiles = "dashboard/?type=all_things";

/** What a page opens with, where its address names it: by another address, Back would seem to do nothing. */
const beginnings: Partial<Record<PageKey, string>> = {
  GeneratorDashboard: withTiles,
  FuelTankDashboard: withTiles,
  DashboardTemplate24: withTiles,
  CompressorDashboard: withTiles,
  TripView: "trip-view/trips",
};

const withWorkOrders: MenuConfiguration[] = [
  "dg_monitoring",
  "fuel_sensor",
  "compressor",
  "electrical_machines",
  "fleet_monitoring",
  "tanker_monitoring",
  "energy_meter",
];

function liveEntries(access: AccessState): MenuEntry[] {
  return Object.entries(offeredViews(access)).map(([view, page]) => {
    const [icon_type, page_name] = appearanceOfView[view as View]!;
    return {
      key: view,
      translate_key: view.replace("-", "_"),
      icon_type,
      page_name,
      url: pathOf(access, beginnings[page] ?? view),
    };
  });
}

/** The menus of customers with generators, or with machines of one other kind. */
export function accessMenuUpdate(access: AccessState): Menus {
  const features = access.enabled_features;
  const configuration = configurationOf(access);
  const views = liveEntries(access);
  // Who has no plan at all isn't left without the reports, whose pages are there.
  const hasPlan = !isEmptyObject(access.plan_description ?? {});
  const offered = hasPlan ? reports(access) : allReports(access);
  const orders =
    workOrdersEnabled(features) &&
    withWorkOrders.includes(configuration) &&
    workOrders("/dg-monitoring/work-orders");

  const side = compact([
    ...views,
    offered,
    holds(features, "ThingsRental:ThingsRental") && {
      key: "rental-summary",
      icon_type: "shopping-cart",
      page_name: "Rental Summary",
      url: pathOf(access, "rental-summary"),
    },
    things(access),
    alerts(access),
    users(access),
    notifications(access),
    orders,
  ]);
  // The phone's bar has room for five; the drawer of the header has them all.
  const phone = compact([...views.slice(0, 3), offered, orders]);
  return {
    head_side_object_data: menuData(access, side, phone),
    app_name: configuration === "environment_monitoring" ? "environment-monitoring" : "dg-monitoring",
  };
}
