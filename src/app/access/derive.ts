import { type AppKind, CustomerSpecificIds, STORE_PACKAGE, type UserAccess, viewerOf } from "@/data/access";
import { kindOf } from "@/data/categories/kinds";
import { type Thing, ThingCategoryId as Category, type ThingsListResponse } from "@/data/records";

const isOneOf = (ids: readonly number[], id: unknown) => ids.includes(Number(id));

export function getAppKind(things: Thing[] = []): AppKind {
  const [first] = things;
  if (!first) return "dg";
  const byFirst = kindOf(first.category)?.application;
  if (byFirst) return byFirst;
  return things.some((thing) => Number(thing.category) === Category.compressor) ? "compressor" : "dg";
}

export function isGenericApplication(record: UserAccess, things: Thing[] = []): boolean {
  if (things.length === 0 || viewerOf(record).side === "partner") return false;
  return (
    things.some((thing) => kindOf(thing.category)?.isGeneric) ||
    isOneOf(CustomerSpecificIds.genericClients, record.client_id)
  );
}

/** What a partner's menus need to know of all its customers' things. */
export function mapThingsList(list: ThingsListResponse) {
  const things = list.things ?? [];
  return {
    is_iot_enabled: things.some((thing) => Boolean(Number(thing.is_iot_enabled ?? 0))),
    availableThingCats: [...new Set(things.map((thing) => thing.category))],
  };
}

export interface AccessFacts {
  application_id?: number;
  vendor_id?: number;
  isGenericApp?: boolean;
  things_list?: ThingsListResponse;
}

/** Pollution stations come with a banner about the rules that they have to keep. */
export function needsComplianceBanner(access: AccessFacts) {
  const { vendor_id, isGenericApp, things_list } = access;
  return (
    Number(vendor_id) !== CustomerSpecificIds.pellmoraVendor &&
    viewerOf(access).side !== "partner" &&
    Boolean(isGenericApp) &&
    (things_list?.things ?? []).some((thing) => kindOf(thing.category)?.role === "station")
  );
}

export const isStorePackage = (name?: string) => name === STORE_PACKAGE;
