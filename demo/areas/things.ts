import { buildThingCategories, isPellmoraVendor } from "@/data/categories";
import * as paths from "@/data/paths/things";
import type { ThingsListResponse } from "@/data/records";
import { customerFor } from "../access";
import { customersSeenBy, type DemoCustomer } from "../customers";
import { refused, serve } from "../serve";
import type { Asset } from "../world/asset";
import { assetsOf } from "../world/assets";
import { isOnline, lightThing, thingOf } from "../world/thing-records";

function listOf(assets: Asset[], vendor_id: number, query: URLSearchParams): ThingsListResponse {
  const online = assets.filter(isOnline).length;
  return {
    status: "success",
    things: assets.map(query.get("lite") === "true" ? lightThing : thingOf),
    things_categories: buildThingCategories(isPellmoraVendor(vendor_id)),
    data_aggregation_allowed_intervals: [900, 3600, 86_400],
    things_breakup: { total: assets.length, online, offline: assets.length - online },
  };
}

/** A partner's own page lists the things of all its customers. */
const servedBy = (vendor: DemoCustomer) => customersSeenBy(vendor.id).flatMap(assetsOf);

serve(paths.clientThingsList, ({ params, query, user }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  const assets = customer.is_vendor ? servedBy(customer) : assetsOf(customer);
  return listOf(assets, customer.is_vendor ? customer.id : customer.vendor_id, query);
});

serve(paths.vendorThingsList, ({ params, query, user }) => {
  const vendor = customerFor(user, params.vendor_id);
  return vendor ? listOf(servedBy(vendor), vendor.id, query) : refused;
});
