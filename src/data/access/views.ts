import { CustomerType } from "./codes";
import { isPhone } from "../screen";
import type { AccessKey } from "../records/access";

export type View =
  | "map-view"
  | "dashboard"
  | "real-time"
  | "detailed-view"
  | "panel-view"
  | "asset-dashboard"
  | "trip-view"
  | "reports";

/** Categories of things that the pages for things of any kind serve. */
export const genericThingCategories = [21, 22, 23, 44, 85, 67, 74, 76, 80, 77, 79, 83, 69, 45, 86];

const categoriesOfViews: Record<View, number[]> = {
  "map-view": [18, 71, 73, 67, 74, 76, 77, 78, 79, 80, 81, 82, 69, 45],
  dashboard: [18, 71, 73, 42],
  "real-time": [18, 78, 80, 79, 83, 69, 86, 73, 81, 82],
  "detailed-view": [18, 73, 80, 79, 83, 69, 45, 86, 21, 22, 23, 44, 85, 78, 81, 82],
  "panel-view": [18, 71, 67, 74, 21, 22, 23, 44, 85, 76, 80, 79, 83, 69, 45, 86, 73, 78, 77, 81, 82],
  "asset-dashboard": [18, 86],
  "trip-view": [18, 67, 76],
  reports: [18, 67, 71, 73, 74, 76, 77, 42, 21, 22, 23, 44, 85, 80, 79, 83, 69, 45, 86],
};

const withoutGeneric = (view: View) =>
  categoriesOfViews[view].filter((id) => !genericThingCategories.includes(id));

/** On a phone the map shows things of any kind, with their details in its drawer. */
const categoriesOfPhoneViews: Record<View, number[]> = {
  ...categoriesOfViews,
  "map-view": [...new Set([...categoriesOfViews["map-view"], ...genericThingCategories])],
  "real-time": withoutGeneric("real-time"),
  "detailed-view": withoutGeneric("detailed-view"),
  "panel-view": withoutGeneric("panel-view"),
  "asset-dashboard": withoutGeneric("asset-dashboard"),
};

let askedOnPhone = false;

/** The thing categories of each view. Once a narrow window has asked, the phone's table stays. */
export function viewThingCategories(windowWidth = window.innerWidth): Record<View, number[]> {
  askedOnPhone ||= isPhone(windowWidth);
  return askedOnPhone ? categoriesOfPhoneViews : categoriesOfViews;
}

export interface ViewRights {
  enabled_features?: AccessKey[];
  customer_type?: number[];
  is_iot_enabled?: boolean;
  availableThingCats?: number[];
}

/** May a partner see the data of the customers' things? */
export function viewDataAccess({ enabled_features, customer_type, is_iot_enabled }: ViewRights): boolean {
  const onlyRents = customer_type?.length === 1 && customer_type[0] === CustomerType.rentalPartner;
  if (onlyRents && !is_iot_enabled) return false;
  return enabled_features?.includes("AccessThingData:AccessThingData") ?? false;
}

/** The first of the categories that a view serves, or false when it serves none of them. */
export function supportedViewsPage(
  { enabled_features = [], availableThingCats = [] }: ViewRights,
  view: string,
  categories = availableThingCats,
): number | false {
  if (view === "trip-view" && !enabled_features.includes("AccessThingData:TripView")) return false;
  const served = viewThingCategories()[view as View] ?? [];
  return categories.find((category) => served.includes(Number(category))) ?? false;
}
