import { ApplicationCode, supportedViewsPage } from "@/data/access";
import type { Thing } from "@/data/records";
import type { AccessState } from "../access/state";
import { pathOf } from "../menus/customer-entries";
import { isServed, type PageRoute } from "../routes";

/** Where people look first when something happened to a thing. */
const views = ["detailed-view", "map-view", "panel-view", "dashboard"];

/** A partner's views show one kind of things of one customer at a time. */
const partnerQuery = ({ id, category, customer_id, vendor_id, is_rental }: Thing) =>
  `?thing_type=${category}&is_rental=${Boolean(Number(is_rental))}&client_id=${customer_id || vendor_id}` +
  `&end_iot_views=1&thing_id=${id}`;

/** The page on which the user sees a thing, if there is one. */
export function thingPath(access: AccessState, routes: PageRoute[], thing_id: number): string | undefined {
  const thing = access.things_list?.things?.find(({ id }) => Number(id) === thing_id);
  if (!thing) return undefined;
  const isPartner = Number(access.application_id) === ApplicationCode.iotPlatform;
  const addresses = views
    .filter((view) => supportedViewsPage(access, view, [Number(thing.category)]) !== false)
    .map((view) =>
      isPartner
        ? `/iot-platform/dg-monitoring/${view}${partnerQuery(thing)}`
        : pathOf(access, `${view}/?thing_id=${thing_id}`),
    );
  return addresses.find((address) => isServed(routes, address));
}
