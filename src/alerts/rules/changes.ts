import { sortBy } from "es-toolkit";
import { changesTo } from "@/data/edits";
import { readsAsNumber } from "@/data/lenient";
import type { AlertRule, AlertRuleChangeSet, RuleData, RuleDataUpdate } from "@/data/records";
import { settled } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { readToSave } from "@/data/save-over";
import { INVALID_DATA } from "@/kit/controls/refuse-entry";
import { type Chain, isSaved, splitChain } from "../maintenance/chain";
import { createApiBody, editedOver, validateRules } from "../maintenance/saving";
import { resolvedData } from "../records/condition";
import { displayName, hasTag, idsOf, type RuleTemplateItem } from "../records/rules";
import { limitsFault, updatesForSave, updatesForSwitch } from "../records/thresholds";
import type { RuleScope } from "./scopes";

/* The changes of a rule list. Each rejects with words for the user, and sends nothing that is unsound. */

export interface Done {
  /** What the rules are now. Without it only the platform knows, and is asked. */
  apply?(rule: AlertRule): AlertRule;
  text?: string;
}

const STATUS_UPDATED = "Rule status updated!";

const objection = (words: string) => new RequestFailure("failed", words);

const savedIdsOf = (rows: readonly RuleTemplateItem[]) => rows.flatMap(idsOf).filter((id) => isSaved({ id }));

function limitChanges(rules: readonly AlertRule[], updated_rules: RuleDataUpdate[]): AlertRuleChangeSet {
  const fault = updated_rules.map((update) => limitsFault(rules, update)).find(Boolean);
  if (fault) throw objection(fault);
  return { added_rules: [], updated_rules, deleted_rules: [] };
}

export async function switchRows(
  scope: RuleScope,
  rules: readonly AlertRule[],
  rows: readonly RuleTemplateItem[],
  is_active: boolean,
): Promise<Done> {
  const ids = savedIdsOf(rows);
  const { setStatus, thing } = scope;
  const pairs = thing?.isStation ? rows.flatMap((row) => updatesForSwitch(rules, row, is_active)) : [];
  if (!thing || pairs.length === 0) {
    await setStatus(ids.map((id) => ({ id, is_active })));
    const apply = (rule: AlertRule) => (ids.includes(rule.id) ? { ...rule, is_active } : rule);
    return { apply, text: rows.length > 1 ? STATUS_UPDATED : undefined };
  }
  const stored = (id: number) => rules.find((rule) => rule.id === id);
  const setBack = () => setStatus(ids.map((id) => ({ id, is_active: Boolean(stored(id)?.is_active) })));
  const limitsBefore = pairs.map(({ rule_id }) => ({ rule_id, rule_data: stored(rule_id)?.rule_data ?? {} }));
  // Wherever this breaks off, values above the danger limit raise two alerts rather than none.
  const inOrder = async (isOn: boolean, status: () => Promise<unknown>, limits: AlertRuleChangeSet) => {
    if (isOn) await status();
    await thing.saveChanges(limits);
    if (!isOn) await status();
  };
  const changes = limitChanges(rules, pairs);
  try {
    await inOrder(is_active, () => setStatus(ids.map((id) => ({ id, is_active }))), changes);
  } catch (error) {
    // Limits that got no answer may have been saved: they go back before the switch.
    const isRefused = error instanceof RequestFailure && !error.mayBeDone;
    const takeBack = () => inOrder(!is_active, setBack, { ...changes, updated_rules: limitsBefore });
    await settled(is_active && isRefused ? setBack() : takeBack());
    throw error;
  }
  return { text: STATUS_UPDATED };
}

/** An emptied threshold would switch the alert off unseen. For that there is the switch. */
function checkTyped(row: AlertRule, rule_data: RuleData) {
  const typed = changesTo(resolvedData(row), rule_data);
  if (!Object.values(typed).every(readsAsNumber))
    throw objection(`${INVALID_DATA} Look at ${displayName(row)}.`);
}

export async function saveValues(
  scope: RuleScope,
  rules: readonly AlertRule[],
  row: AlertRule,
  rule_data: RuleData,
): Promise<Done> {
  checkTyped(row, rule_data);
  const { thing } = scope;
  if (thing?.isStation) {
    const updates = updatesForSave(rules, row, rule_data);
    const { message } = await thing.saveChanges(limitChanges(rules, updates));
    return { text: message };
  }
  const fault = limitsFault([row], { rule_id: row.id, rule_data });
  if (fault) throw objection(fault);
  await scope.saveData(row.id, rule_data);
  return { apply: (rule) => (rule.id === row.id ? { ...rule, rule_data } : rule) };
}

/** Saves what was typed into rules, by their ids. The two of a pair are checked with what is new in both. */
export async function saveTyped(
  scope: RuleScope,
  rules: readonly AlertRule[],
  typed: ReadonlyMap<number, Partial<RuleData>>,
  endIfLeft: () => void,
): Promise<Done> {
  const dataOf = (rule: AlertRule) => ({ ...resolvedData(rule), ...typed.get(rule.id) });
  const rows = rules.filter(({ id }) => typed.has(id));
  for (const row of rows) checkTyped(row, dataOf(row));
  const edited = rules.map((rule) => (typed.has(rule.id) ? { ...rule, rule_data: dataOf(rule) } : rule));
  // "Danger" takes its "Warning" along: the other way round, a lost connection could leave a gap between them.
  let last: Done = {};
  for (const row of sortBy(rows, [(rule) => hasTag(rule, "Warning")])) {
    endIfLeft();
    last = await saveValues(scope, edited, row, dataOf(row));
  }
  return last;
}

export async function resetRows(scope: RuleScope, rows: readonly RuleTemplateItem[]): Promise<Done> {
  await scope.reset(savedIdsOf(rows));
  return { text: "Rules reset to default!" };
}

function checked(chain: Chain): Chain {
  const fault = validateRules(chain);
  if (fault) throw objection(fault);
  return chain;
}

export async function saveChain(
  scope: RuleScope,
  loaded: Chain,
  edited: Chain,
  endIfLeft: () => void,
): Promise<Done> {
  checked(edited);
  const stored = splitChain(await readToSave(scope.load())).chain;
  const chain = editedOver(stored, loaded, edited);
  if (!chain) throw objection("Somebody else has added or deleted steps. Please open this page again.");
  endIfLeft();
  const { message } = await scope.thing!.saveChanges(createApiBody(stored, checked(chain)));
  return { text: message };
}
