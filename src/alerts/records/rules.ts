import { groupBy } from "es-toolkit";
import { ApplicationCode } from "@/data/access";
import { stationCategories } from "@/data/categories/kinds";
import { type AlertRule, ThingCategoryId as Category } from "@/data/records";

/** Stands for every rule where every thing is meant. */
export const ALL_RULES = 1;

/** A row of a rule list. Only the main rule of a maintenance group has `pre_rules`. */
export interface RuleTemplateItem extends AlertRule {
  pre_rules?: AlertRule[];
}

export const hasTag = ({ tags }: AlertRule, tag: string) => Boolean(tags?.includes(tag));

export const isStation = (category: number) => stationCategories.includes(Number(category));

/** End customers hear of a silent thing only where the authorities ask for its data. */
export function offeredRules(rules: AlertRule[], signedInApplication: number, category: number): AlertRule[] {
  const showsOffline =
    Number(signedInApplication) !== ApplicationCode.generatorMonitoring ||
    isStation(category) ||
    Number(category) === Category.flowMeter;
  return showsOffline ? rules : rules.filter(({ expression }) => expression?.type !== "offline");
}

export const groupNameOf = ({ rule_data }: AlertRule) => rule_data?.maintenance_name;
export const isMainRule = (rule: AlertRule) =>
  Boolean(groupNameOf(rule) && rule.rule_data?.maintenance_is_last);

/** Puts pre-alerts under their main rule. One without a main rule stays a row of its own. */
export function groupRules(rules: readonly AlertRule[]): RuleTemplateItem[] {
  const groups = new Set(rules.filter(isMainRule).map(groupNameOf));
  const isPreAlert = (rule: AlertRule) => !isMainRule(rule) && groups.has(groupNameOf(rule));
  const preAlerts = groupBy(rules.filter(isPreAlert), (rule) => groupNameOf(rule)!);
  return rules
    .filter((rule) => !isPreAlert(rule))
    .map((rule) => (isMainRule(rule) ? { ...rule, pre_rules: preAlerts[groupNameOf(rule)!] ?? [] } : rule));
}

/** Whatever is done to a row is done to its pre-alerts, too. */
export const idsOf = ({ id, pre_rules = [] }: RuleTemplateItem) => [id, ...pre_rules.map((rule) => rule.id)];

export const templateName = ({ name }: AlertRule) => name || "Rule Template";

export const displayName = (rule: AlertRule) =>
  (hasTag(rule, "Maintenance") && rule.rule_data?.rule_name) || templateName(rule);
