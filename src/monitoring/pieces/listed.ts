import type { PageProps } from "@/data/access";
import { buildThingCategories, isPellmoraVendor } from "@/data/categories";
import { prepareThingsListData, type ThingsDigest } from "@/data/digest";
import { listOf } from "@/data/lenient";
import { filterDgInIotThingsByProps } from "@/data/page-paths";
import type { ThingsListResponse } from "@/data/records";
import { sortThingsByCategoryPriority } from "@/data/things";
import { isDetailedViewEnabled } from "./widgets/thing-view";

/** The things as the page lists them, and what is derived from them once. */
export interface Listed {
  totalData: ThingsListResponse;
  digest: ThingsDigest;
}

/** Sorts and filters a list of its own: the reply may belong to another page. */
export function listedOf(reply: ThingsListResponse, page: PageProps, withAll = false): Listed {
  const things_categories = buildThingCategories(isPellmoraVendor(page.vendor_id));
  const all = { ...reply, things: listOf(reply.things), things_categories };
  sortThingsByCategoryPriority(all);
  const things = withAll ? all.things : all.things.filter(({ id }) => isDetailedViewEnabled(id, all));
  const totalData = filterDgInIotThingsByProps({ ...all, things }, page);
  return { totalData, digest: prepareThingsListData(totalData) };
}
