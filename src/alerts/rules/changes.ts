import { changesTo } from "@/data/edits";
import { readsAsNumber } from "@/data/lenient";
import type { AlertRule, AlertRuleChangeSet, RuleData, RuleDataUpdate } from "@/data/records";
import { settled } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { INVALID_DATA } from "@/kit/controls/refuse-entry";
import { type Chain, isSaved, splitChain } from "../maintenance/chain";
import { createApiBody, editedOver, validateRules } from "../maintenance/saving";
import { resolvedData } from "../records/condition";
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
  const { saveChanges } = scope.thing;
  const changes = limitChanges(pair);
  const status = (next: boolean) => switchRows(scope, [row], next);
  // Wherever this breaks off, values above the danger limit raise two alerts rather than none.
  const switchPair = async (next: boolean, limits: AlertRuleChangeSet) => {
    if (next) await status(true);
    await saveChanges(limits);
    if (!next) await status(false);
  };
  const takeBack = async () => switchPair(!isOn, limitChanges(updatesForSwitch(rules, row, !isOn)));
  try {
    await switchPair(isOn, changes);
  } catch (error) {
    // Limits that got no answer may have been saved: they go back before the switch.
    const isRefused = error instanceof RequestFailure && !error.mayBeDone;
    await settled<unknown>(isOn && isRefused ? status(false) : takeBack());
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
  // An emptied threshold would switch the alert off unseen. For that there is the switch.
  const typed = Object.values(changesTo(resolvedData(row), rule_data));
  if (!typed.every(readsAsNumber)) throw objection(INVALID_DATA);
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

function checked(chain: Chain): Chain {
  const fault = validateRules(chain);
  if (fault) throw objection(fault);
  return chain;
}

export async function saveChain(scope: RuleScope, loaded: Chain, edited: Chain): Promise<Done> {
  checked(edited);
  const stored = splitChain(await scope.load()).chain;
  const chain = editedOver(stored, loaded, edited);
  if (!chain) throw objection("Somebody else has added or deleted steps. Please open this page again.");
  const { message } = await scope.thing!.saveChanges(createApiBody(stored, checked(chain)));
  return { text: message };
}
