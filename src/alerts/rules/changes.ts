import type { AlertRule, AlertRuleChangeSet, RuleData, RuleDataUpdate } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { INVALID_DATA } from "@/kit/controls/typed-number";
import { type Chain, isSaved } from "../maintenance/chain";
import { createApiBody, validateRules } from "../maintenance/saving";
import { isLoneMinus } from "../records/condition";
import { idsOf, type RuleTemplateItem } from "../records/rules";
import { hasSoundLimits, updatesForSave, updatesForSwitch } from "../records/thresholds";
import type { RuleScope } from "./scopes";

/* The changes of a rule list. Each rejects with words for the user, and sends nothing that is unsound. */

export interface Done {
  /** What the rules are now. Without it only the platform knows, and is asked. */
  apply?(rule: AlertRule): AlertRule;
  text?: string;
}

const objection = (words: string) => new RequestFailure("failed", words);

const savedIdsOf = (rows: readonly RuleTemplateItem[]) => rows.flatMap(idsOf).filter((id) => isSaved({ id }));

function limitChanges(updated_rules: RuleDataUpdate[]): AlertRuleChangeSet {
  if (!updated_rules.every(hasSoundLimits)) throw objection(INVALID_DATA);
  return { added_rules: [], updated_rules, deleted_rules: [] };
}

export async function switchRows(
  scope: RuleScope,
  rows: readonly RuleTemplateItem[],
  is_active: boolean,
): Promise<Done> {
  const ids = savedIdsOf(rows);
  await scope.setStatus(ids.map((id) => ({ id, is_active })));
  return { apply: (rule) => (ids.includes(rule.id) ? { ...rule, is_active } : rule) };
}

export async function switchRow(
  scope: RuleScope,
  rules: readonly AlertRule[],
  row: RuleTemplateItem,
  isOn: boolean,
): Promise<Done> {
  const pair = scope.thing?.isStation ? updatesForSwitch(rules, row, isOn) : [];
  if (!scope.thing || pair.length === 0) return switchRows(scope, [row], isOn);
  const changes = limitChanges(pair);
  await switchRows(scope, [row], isOn);
  try {
    await scope.thing.saveChanges(changes);
  } catch (error) {
    // Otherwise values above the danger limit would raise no alert at all, or two.
    await switchRows(scope, [row], !isOn);
    throw error;
  }
  return { text: "Rule status updated!" };
}

export async function saveValues(
  scope: RuleScope,
  rules: readonly AlertRule[],
  row: AlertRule,
  rule_data: RuleData,
): Promise<Done> {
  if (Object.values(rule_data).some(isLoneMinus)) throw objection(INVALID_DATA);
  if (scope.thing?.isStation) {
    const { message } = await scope.thing.saveChanges(limitChanges(updatesForSave(rules, row, rule_data)));
    return { text: message };
  }
  await scope.saveData(row.id, rule_data);
  return { apply: (rule) => (rule.id === row.id ? { ...rule, rule_data } : rule) };
}

export async function resetRows(scope: RuleScope, rows: readonly RuleTemplateItem[]): Promise<Done> {
  await scope.reset(savedIdsOf(rows));
  return {};
}

export async function saveChain(scope: RuleScope, saved: Chain, edited: Chain): Promise<Done> {
  const fault = validateRules(edited);
  if (fault) throw objection(fault);
  const { message } = await scope.thing!.saveChanges(createApiBody(saved, edited));
  return { text: message };
}
