import { difference } from "es-toolkit";
import { ApplicationCode, type PageProps } from "@/data/access";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { filterDgInIotThingsByProps, type HubProps } from "@/data/page-paths";
import type { ThingsListResponse } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import type { LiveThingsOptions } from "./options";

const ACTIVE_WITH_DEVICE = { parameters: true, without_device: false, status: "active" };

/** The page shows the things of all customers of a partner: each is asked about under its `customer_id`. */
export const isPartnerList = (page: PageProps & HubProps) =>
  Boolean(page.dg_in_iot_mode && page.fetch_vendor_list);

export function getThingsList(
  page: PageProps,
  { hasPartnerList }: LiveThingsOptions,
  ids: ClientApplication,
): Promise<ThingsListResponse> {
  if (!hasPartnerList || !isPartnerList(page)) return replyOf(getClientThingsList(ids));
  const partner = { vendor_id: page.client_id, application_id: ApplicationCode.iotPlatform };
  return replyOf(getVendorThingsList(partner, ACTIVE_WITH_DEVICE));
}

/** The things that the page shows. The reply stays as it is: it may belong to another page. */
export function shownThingsOf(
  reply: ThingsListResponse,
  page: PageProps,
  { hubView, prepare, keep }: LiveThingsOptions,
): ThingsListResponse {
  const all = listOf(reply.things);
  const chosen = filterDgInIotThingsByProps({ ...reply, things: [...all] }, page, hubView);
  chosen.unlisted = difference(all, chosen.things);
  const prepared = prepare?.(chosen, page) ?? chosen;
  return keep ? { ...prepared, things: prepared.things?.filter((thing) => keep(thing, prepared)) } : prepared;
}
