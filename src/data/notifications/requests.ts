import { CustomerSpecificIds, type Side, viewerOf } from "../access";
import { getEventsList, getVendorEventsList } from "../endpoints/data";
import type { EventsReply } from "../records";
import type { ClientApplication, Id, Unread } from "../requests/endpoint";
import type { QueryValues } from "../requests/send";

/** Who looks at the notifications. */
export interface EventViewer {
  own: ClientApplication;
  side: Side;
  /** The rental store's vendor, whose events are not only about things. */
  isStore: boolean;
}

/** Whose events the platform's own applications show. */
export interface EventChoice {
  application?: number;
  partner?: number;
  customer?: number;
}

export const eventViewerOf = (client_id: Id, application_id: Id): EventViewer => ({
  own: { client_id, application_id },
  side: viewerOf({ application_id }).side,
  isStore: Number(client_id) === CustomerSpecificIds.storeVendor,
});

export function vendorTargetOf({ own, side, isStore }: EventViewer, choice: EventChoice) {
  const { application = "all", partner, customer } = choice;
  return {
    client_id: isStore ? CustomerSpecificIds.storeVendor : (customer ?? "all"),
    application_id: isStore ? "all" : application,
    vendor_id: side === "partner" ? own.client_id : (partner ?? (customer ? own.client_id : 0)),
  };
}

export const requestEvents = (
  viewer: EventViewer,
  choice: EventChoice,
  query: QueryValues,
): Promise<Unread<EventsReply>> =>
  viewer.side === "customer"
    ? getEventsList(viewer.own, query)
    : getVendorEventsList(vendorTargetOf(viewer, choice), query);

const prefixes = { owner: "/kelvra-x", partner: "/iot-platform", customer: "/dg-monitoring" };

/** The work order that an event opened; nothing for a user without that page. */
export function workOrderPath(
  { side }: EventViewer,
  service_id: number,
  isServed?: (url: string) => boolean,
) {
  const path = `${prefixes[side]}/work-orders?id=${service_id}`;
  return isServed?.(path) ? path : undefined;
}
