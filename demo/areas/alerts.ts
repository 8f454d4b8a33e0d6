import * as paths from "@/data/paths/alerts";
import type { AlertRule } from "@/data/records";
import { refused, serve } from "../serve";
import { dangerLimits } from "../world/limits";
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
