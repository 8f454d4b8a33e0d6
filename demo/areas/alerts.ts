import * as paths from "@/data/paths/alerts";
import { refused, serve } from "../serve";
import { monthsOf, usageOf } from "../world/message-usage";
import { visibleAssets } from "./visible";

const periodOf = (query: URLSearchParams) =>
  [Number(query.get("from_time")), Number(query.get("upto_time"))] as const;

serve(paths.thingsAlertUsage, ({ params, query, user }) => {
  const assets = visibleAssets(user, params.client_id);
  if (!assets) return refused;
  const period = periodOf(query);
  const months = assets[0] ? monthsOf(assets[0].customer.timezone, ...period) : [];
  const things = assets.map((asset) => ({
    thing_id: asset.id,
    kpi: usageOf(asset, ...period),
    data: months.map(([from, upto]) => ({ time: from, ...usageOf(asset, from, upto) })),
  }));
  return { status: "success", things };
});

serve(paths.customersAlertUsage, ({ params, query, user }) => {
  const things = visibleAssets(user, params.client_id)?.map((asset) => ({
    thing_id: asset.id,
    customer_id: asset.customer.id,
    ...usageOf(asset, ...periodOf(query)),
  }));
  return things ? { status: "success", things } : refused;
});
