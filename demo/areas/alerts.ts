import * as paths from "@/data/paths/alerts";
import type { AlertRule } from "@/data/records";
import { refused, serve } from "../serve";
import { dangerLimits } from "../world/limits";
import { monthsOf, usageOf } from "../world/message-usage";
import { visibleAssets } from "./visible";

const ruleOf = (key: string, index: number): AlertRule => {
  const { upper, lower } = dangerLimits[key]!;
  return {
    id: index + 1,
    name: `Danger ${key}`,
    is_active: true,
    tags: ["Violation", "Danger", key],
    rule_data: { rule_param: key, ul_danger: upper, ...(lower === undefined ? {} : { ll_danger: lower }) },
  };
};

serve(paths.thingAlertRules, ({ params, user }) => {
  const asset = visibleAssets(user, params.client_id, [params.thing_id])?.[0];
  if (!asset) return refused;
  const keys = asset.behaviour.parameters.map(({ key }) => key).filter((key) => key in dangerLimits);
  return { status: "success", alert_rules: keys.map(ruleOf) };
});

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
