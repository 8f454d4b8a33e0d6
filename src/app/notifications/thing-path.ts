import { supportedViewsPage, TemplateId, viewDataAccess, viewerOf } from "@/data/access";
import { hubCustomerOf } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import type { AccessState } from "../access/state";
import { pathOf } from "../menus/customer-entries";
import { isServed, pageOfView, type PageRoute } from "../routes";

/** Where people look first when something happened to a thing. */
const views = ["detailed-view", "map-view", "panel-view", "dashboard"];

/** A partner's views show one kind of things of one customer at a time. */
const partnerQuery = (thing: Thing) =>
  `?thing_type=${thing.category}&is_rental=${Boolean(Number(thing.is_rental))}` +
  `&client_id=${hubCustomerOf(thing)}&end_iot_views=1&thing_id=${thing.id}`;

function showsCategory(access: AccessState, view: string, category: number): boolean {
  // Customers with things of any kind have one page for all of them.
  if (access.isGenericApp) return true;
  if (supportedViewsPage(access, view, [category]) === false) return false;
  if (viewerOf(access).side !== "partner") return true;
  // The template is the customer's affair; most have the default one.
  return viewDataAccess(access) && pageOfView(view, category, TemplateId.generator) !== undefined;
}

/** The page on which the user sees a thing, if there is one. */
export function thingPath(access: AccessState, routes: PageRoute[], thing_id: number): string | undefined {
  const thing = access.things_list?.things?.find(({ id }) => Number(id) === thing_id);
  if (!thing) return undefined;
  return views
    .filter((view) => showsCategory(access, view, Number(thing.category)))
    .map((view) =>
      viewerOf(access).side === "partner"
        ? `/iot-platform/dg-monitoring/${view}${partnerQuery(thing)}`
        : pathOf(access, `${view}/?thing_id=${thing_id}`),
    )
    .find((address) => isServed(routes, address));
}
