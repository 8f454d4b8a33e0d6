import { viewThingCategories } from "@/data/access";
import { isInHub, kindOf } from "@/data/categories/kinds";
import { hubCustomerOf, HUB_MARKER, writeQuery } from "@/data/page-paths";
import { ThingCategoryId as Category } from "@/data/records";
import { settings } from "@/data/settings";
import { isWebAddress } from "@/data/web-address";
import type { ListView } from "./list-view";
import type { ThingListRow } from "./rows";

type Placed = Pick<ThingListRow, "id" | "customer_id" | "application_id">;

const belowCustomer = ({ application_id, id }: Placed) => `applications/${application_id}/things/${id}`;

export const detailsPath = ({ prefix }: ListView, row: Placed) =>
  `${prefix}customers/${row.customer_id}/${belowCustomer(row)}/thing-details`;

export const configurePath = ({ prefix, isEmbedded, customer_id }: ListView, row: Placed) =>
  isEmbedded
    ? `${prefix}customer-management/${customer_id}/${belowCustomer(row)}/configuration/general?customer_id=${row.customer_id}`
    : `${prefix}customers/${row.customer_id}/${belowCustomer(row)}/configuration/general`;

/** Over the list of all things; who doesn't have that stays inside the customer, over the list of the same application. */
export function debugPath(view: ListView, { id, devices }: ThingListRow, tab?: "raw_log") {
  const path = `things/${id}/devices/${devices[0]?.id ?? 0}/debug`;
  if (view.may.listAll) return view.prefix + path + writeQuery({ tab });
  const query = writeQuery({ application_id: view.selected_app, tab });
  return `${view.prefix}customer-management/${view.customer_id}/${path}${query}`;
}

/** Stations, and what stands beside them, have something to show without a device. */
export const checkAccessDashboard = ({ thing, devices }: ThingListRow) =>
  devices.length > 0 || kindOf(thing.category)?.role !== undefined;

/** Air-quality things stand in a web application of their own, where the deployment names one. */
export const airQualityApplicationOf = ({ application }: ThingListRow) =>
  application?.slug === "pollution-monitoring" && isWebAddress(settings.POLLUTION_WEB_APP_URL)
    ? settings.POLLUTION_WEB_APP_URL
    : undefined;

const withDetailedView: number[] = [Category.generator, Category.compressor];

/** The thing in the views hub. */
export function createDashboardUrl(
  view: ListView,
  { thing, is_rental, is_iot_enabled, customer_id }: ThingListRow,
) {
  const { category } = thing;
  if (!view.may.seeThingData || !isInHub(category) || !is_iot_enabled) return undefined;
  const shownUnder = hubCustomerOf({ ...thing, is_rental, customer_id });
  const customer = shownUnder === view.client_id ? undefined : shownUnder;
  // The hub reads "undefined" as no customer.
  const query = `?thing_type=${category}&is_rental=${is_rental > 0}&client_id=${customer}${HUB_MARKER}`;
  const ofThing = `${query}&thing_id=${thing.id}`;
  if (customer && withDetailedView.includes(category))
    return `${view.prefix}dg-monitoring/detailed-view${ofThing}`;
  const page = (["map-view", "panel-view"] as const).find((name) =>
    viewThingCategories()[name].includes(category),
  );
  return page && `${view.prefix}dg-monitoring/${page}${page === "map-view" ? ofThing : query}`;
}
