import { readsAsNumber } from "@/data/lenient";
import type { AlertRule, RuleData, RuleDataUpdate } from "@/data/records";
import type { ExpressionToken } from "./condition";
import { hasTag } from "./rules";

/*
 * A station's parameter has two rules. "Warning" holds from its own limit up to that of "Danger",
 * so it carries a copy of that limit, or none while "Danger" is off.
 */

const NO_UPPER_LIMIT = 9_999_999_999;
const NO_LOWER_LIMIT = 0;

const notParameters = new Set(["Warning", "Danger", "Fault", "Maintenance", "Violation", "Activity"]);
const parameterOf = ({ tags }: AlertRule) => tags?.find((tag) => !notParameters.has(tag));

export const isThresholdRule = (rule: AlertRule) => hasTag(rule, "Warning") || hasTag(rule, "Danger");

function partnerOf(rules: readonly AlertRule[], rule: AlertRule, severity: "Warning" | "Danger") {
  const parameter = parameterOf(rule);
  return parameter ? rules.find((other) => hasTag(other, severity) && hasTag(other, parameter)) : undefined;
}

function warningUpdate(
  warning: AlertRule,
  data: AlertRule["rule_data"],
  danger?: RuleData | null,
): RuleDataUpdate {
  const limit = (key: "ul_danger" | "ll_danger", none: number) =>
    readsAsNumber(danger?.[key]) ? danger![key] : none;
  const rule_data = {
    ...data,
    ul_danger: limit("ul_danger", NO_UPPER_LIMIT),
    ...(hasTag(warning, "ph") && { ll_danger: limit("ll_danger", NO_LOWER_LIMIT) }),
  };
  return { rule_id: warning.id, rule_data };
}

/** What has to be saved with a rule's new values. */
export function updatesForSave(
  rules: readonly AlertRule[],
  rule: AlertRule,
  rule_data: RuleData,
): RuleDataUpdate[] {
  if (hasTag(rule, "Warning") && parameterOf(rule)) {
    const danger = partnerOf(rules, rule, "Danger");
    return [warningUpdate(rule, rule_data, danger?.is_active ? danger.rule_data : undefined)];
  }
  const warning = hasTag(rule, "Danger") && rule.is_active ? partnerOf(rules, rule, "Warning") : undefined;
  const own = { rule_id: rule.id, rule_data };
  return warning ? [own, warningUpdate(warning, warning.rule_data, rule_data)] : [own];
}

/** What has to be saved when a rule is switched: nothing, unless it is the "Danger" of a pair. */
export function updatesForSwitch(
  rules: readonly AlertRule[],
  rule: AlertRule,
  isOn: boolean,
): RuleDataUpdate[] {
  const warning = hasTag(rule, "Danger") ? partnerOf(rules, rule, "Warning") : undefined;
  if (!warning) return [];
  return [
    { rule_id: rule.id, rule_data: { ...rule.rule_data } },
    warningUpdate(warning, warning.rule_data, isOn ? rule.rule_data : undefined),
  ];
}

const rising = ["ll_danger", "ll_warning", "ul_warning", "ul_danger"];

export function hasSoundLimits({ rule_data }: RuleDataUpdate): boolean {
  const limits = rising.filter((key) => key in rule_data).map((key) => rule_data[key]);
  return limits.every(
    (limit, i) => readsAsNumber(limit) && (i === 0 || Number(limits[i - 1]) < Number(limit)),
  );
}

/** Of a station's condition only the rule's own limits are shown, the lower one first. */
export function thresholdFields(
  rule: AlertRule,
  tokens: ExpressionToken[],
): { key: string; label: string }[] {
  const isPh = hasTag(rule, "ph");
  const labelOf = (key: string) => {
    if (!isPh || !rising.includes(key)) return "Threshold";
    return key.startsWith("ll_") ? "Lower Threshold" : "Upper Threshold";
  };
  const keys = [...new Set(tokens.flatMap((token) => (token.kind === "value" ? [token.key] : [])))].filter(
    (key) => !(hasTag(rule, "Warning") && (key === "ll_danger" || key === "ul_danger")),
  );
  return (isPh ? keys.reverse() : keys).map((key) => ({ key, label: labelOf(key) }));
}
