import { isNotNil, uniqBy } from "es-toolkit";
import { readsAsNumber } from "@/data/lenient";
import type { AlertRule, RuleData, RuleDataUpdate } from "@/data/records";
import { INVALID_DATA } from "@/kit/controls/refuse-entry";
import { type ExpressionToken, resolvedData, type ValueToken } from "./condition";
import { displayName, hasTag } from "./rules";

/*
 * A station's parameter may have two rules. "Warning" holds from its own limit up to that of "Danger",
 * so it carries a copy of that limit, or none while "Danger" is off.
 */

const rising = ["ll_danger", "ll_warning", "ul_warning", "ul_danger"];
const copied = ["ll_danger", "ul_danger"];
const NO_UPPER_LIMIT = 9_999_999_999;
const NO_LOWER_LIMIT = 0;

const notParameters = new Set(["Warning", "Danger", "Fault", "Maintenance", "Violation", "Activity"]);
const parameterOf = ({ tags }: AlertRule) => tags?.find((tag) => !notParameters.has(tag));

export const isThresholdRule = (rule: AlertRule) => hasTag(rule, "Warning") || hasTag(rule, "Danger");

const hasLimits = (rule: AlertRule) => Object.keys(resolvedData(rule)).some((key) => rising.includes(key));

/** The "Danger" rule of a station's "Warning", or the other way round. */
export function partnerOf(rules: readonly AlertRule[], rule: AlertRule): AlertRule | undefined {
  const parameter = parameterOf(rule);
  if (!parameter || !isThresholdRule(rule) || !hasLimits(rule)) return undefined;
  const severity = hasTag(rule, "Warning") ? "Danger" : "Warning";
  return rules.find((other) => hasTag(other, severity) && hasTag(other, parameter) && hasLimits(other));
}

function warningUpdate(
  warning: AlertRule,
  data: AlertRule["rule_data"],
  danger?: RuleData | null,
): RuleDataUpdate {
  const copyOf = (key: "ul_danger" | "ll_danger", none: number) =>
    readsAsNumber(danger?.[key]) ? danger![key] : none;
  const rule_data = {
    ...data,
    ul_danger: copyOf("ul_danger", NO_UPPER_LIMIT),
    ...(hasTag(warning, "ph") && { ll_danger: copyOf("ll_danger", NO_LOWER_LIMIT) }),
  };
  return { rule_id: warning.id, rule_data };
}

/** What has to be saved with a rule's new values. */
export function updatesForSave(
  rules: readonly AlertRule[],
  rule: AlertRule,
  rule_data: RuleData,
): RuleDataUpdate[] {
  const partner = partnerOf(rules, rule);
  if (hasTag(rule, "Warning") && parameterOf(rule))
    return [warningUpdate(rule, rule_data, partner?.is_active ? resolvedData(partner) : undefined)];
  const own = { rule_id: rule.id, rule_data };
  return partner && rule.is_active ? [own, warningUpdate(partner, partner.rule_data, rule_data)] : [own];
}

/** What has to be saved when a rule is switched: nothing, unless it is the "Danger" of a pair. */
export function updatesForSwitch(
  rules: readonly AlertRule[],
  rule: AlertRule,
  isOn: boolean,
): RuleDataUpdate[] {
  const warning = hasTag(rule, "Danger") ? partnerOf(rules, rule) : undefined;
  if (!warning) return [];
  return [
    { rule_id: rule.id, rule_data: { ...rule.rule_data } },
    warningUpdate(warning, warning.rule_data, isOn ? resolvedData(rule) : undefined),
  ];
}

/** What is wrong with the limits of an update, in the user's words. One that was never set says nothing. */
export function limitsFault(
  rules: readonly AlertRule[],
  { rule_id, rule_data }: RuleDataUpdate,
): string | undefined {
  const limits = rising.map((key) => rule_data[key]).filter(isNotNil);
  if (!limits.every(readsAsNumber)) return INVALID_DATA;
  const place = limits.findIndex((limit, i) => Number(limit) >= Number(limits[i + 1]));
  if (place < 0) return undefined;
  const rule = rules.find(({ id }) => id === rule_id);
  return `${INVALID_DATA} In ${displayName(rule!)}, ${limits[place]} is not below ${limits[place + 1]}.`;
}

/** Of a station's condition only the rule's own limits are shown, the lower one first. */
export function thresholdFields(
  rule: AlertRule,
  tokens: ExpressionToken[],
): { value: ValueToken; label: string }[] {
  const isPh = hasTag(rule, "ph");
  const labelOf = (key: string) => {
    if (!isPh || !rising.includes(key)) return "Threshold";
    return key.startsWith("ll_") ? "Lower Threshold" : "Upper Threshold";
  };
  const values = uniqBy(
    tokens.filter((token) => token.kind === "value"),
    ({ key }) => key,
  ).filter(({ key }) => !(hasTag(rule, "Warning") && copied.includes(key)));
  return (isPh ? values.reverse() : values).map((value) => ({ value, label: labelOf(value.key) }));
}
