import { CustomerType } from "./codes";
import { categoriesWhere, type Kind, type View, views } from "../categories/kinds";
import { isPhone } from "../screen";
import type { AccessKey } from "../records/access";

export type { View };

/** What partners see on the pages for things of any kind. Customers see there all that is generic. */
export const genericThingCategories = categoriesWhere(({ isGeneric, views }) => isGeneric && views);

const tableOf = (viewsOf: (kind: Kind) => View[] | undefined) =>
  Object.fromEntries(
    views.map((view) => [view, categoriesWhere((kind) => viewsOf(kind)?.includes(view))]),
  ) as Record<View, number[]>;

const categoriesOfViews = tableOf((kind) => kind.views);

/** On a phone the map shows things of any kind, with their details in its drawer. */
const inDrawer: View[] = ["real-time", "detailed-view", "panel-view", "asset-dashboard"];
const categoriesOfPhoneViews = tableOf(({ isGeneric, views }) =>
  isGeneric && views ? ["map-view", ...views.filter((view) => !inDrawer.includes(view))] : views,
);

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
