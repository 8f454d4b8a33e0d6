import type { AlertRule, AlertRuleChangeSet, RuleStatusChange, UserAlertRule } from "@/data/records";
import type { Asset } from "../world/asset";
import { defaultRulesOf, defaultTemplatesOf, maintenanceRule } from "./defaults";

/** What has rules: a thing, or a category of one client. They are computed until somebody changes them. */
export interface Ruled {
  key: string;
  defaults(): AlertRule[];
}

export const ruledThing = (asset: Asset): Ruled => ({
  key: `thing ${asset.id}`,
  defaults: () => defaultRulesOf(asset),
});

export const ruledCategory = (client_id: number, category_id: number): Ruled => ({
  key: `category ${client_id} ${category_id}`,
  defaults: () => defaultTemplatesOf(category_id),
});

const changed = new Map<string, AlertRule[]>();
let lastRuleId = 10_000;

export const rulesOf = (ruled: Ruled) => changed.get(ruled.key) ?? ruled.defaults();

export const hasRules = (ruled: Ruled, ids: unknown[]) =>
  ids.every((id) => rulesOf(ruled).some((rule) => rule.id === id));

const change = (ruled: Ruled, next: (rule: AlertRule) => AlertRule) =>
  void changed.set(ruled.key, rulesOf(ruled).map(next));

export function setStatus(ruled: Ruled, statusOf: (rule: AlertRule) => RuleStatusChange | undefined) {
  change(ruled, (rule) => ({ ...rule, is_active: statusOf(rule)?.is_active ?? rule.is_active }));
}

/** Data replaces the former as a whole. */
export function applyChanges(
  ruled: Ruled,
  { added_rules = [], updated_rules = [], deleted_rules = [] }: Partial<AlertRuleChangeSet>,
) {
  const kept = rulesOf(ruled)
    .filter(({ id }) => !deleted_rules.includes(id))
    .map((rule) => ({
      ...rule,
      rule_data: updated_rules.find(({ rule_id }) => rule_id === rule.id)?.rule_data ?? rule.rule_data,
    }));
  const added = added_rules.map(({ rule_data, is_active }) => ({
    id: ++lastRuleId,
    ...maintenanceRule(rule_data),
    is_active: Boolean(is_active),
  }));
  changed.set(ruled.key, [...kept, ...added]);
}

export function reset(ruled: Ruled, ids: unknown[] | "all") {
  if (ids === "all") return void changed.delete(ruled.key);
  const defaults = ruled.defaults();
  change(ruled, (rule) => {
    if (!ids.includes(rule.id)) return rule;
    // One step's former hours might not fit between those of its neighbours.
    if (rule.tags?.includes("Maintenance")) return { ...rule, is_active: true };
    return defaults.find(({ id }) => id === rule.id) ?? rule;
  });
}

const channels = ["email", "sms", "whatsapp", "mobile_app"] as const;

/** People differ, and so do rules: one has no record, one a channel that is fixed, one says nothing of that. */
function firstRecordOf(user_id: number, { id }: AlertRule): UserAlertRule[] {
  if (id % 4 === 0) return [];
  const flags = {
    is_email: true,
    is_sms: (id + user_id) % 3 === 0,
    is_whatsapp: false,
    is_mobile_app: user_id % 2 === 1,
  };
  const enabled = {
    is_email_enabled: true,
    is_sms_enabled: true,
    is_whatsapp_enabled: true,
    is_mobile_app_enabled: id % 5 !== 0,
  };
  return [{ id, is_assigned: true, ...flags, ...(id % 2 === 1 && enabled) }];
}

const records = new Map<string, UserAlertRule[]>();
/** What was set for all users and things since, in its order: each user's records catch up when they are read. */
const forAll = new Map<string, UserAlertRule[]>();

function withEntry(former: UserAlertRule[], entry: UserAlertRule): UserAlertRule[] {
  const record: UserAlertRule = {
    id: entry.id,
    is_assigned: true,
    ...former.find(({ id }) => id === entry.id),
  };
  for (const channel of channels) {
    if (record[`is_${channel}_enabled`] === false) continue;
    record[`is_${channel}`] = entry[`is_${channel}`] ?? record[`is_${channel}`] ?? false;
  }
  return [...former.filter(({ id }) => id !== entry.id), record];
}

const caughtUp = new Map<string, number>();

export function recordsOf(ruled: Ruled, user_id: number): UserAlertRule[] {
  const key = `${ruled.key} ${user_id}`;
  const rules = rulesOf(ruled);
  const general = forAll.get(ruled.key) ?? [];
  const own = general
    .slice(caughtUp.get(key))
    .flatMap((entry) => rules.map(({ id }) => ({ ...entry, id })))
    .reduce(withEntry, records.get(key) ?? ruled.defaults().flatMap((rule) => firstRecordOf(user_id, rule)));
  records.set(key, own);
  caughtUp.set(key, general.length);
  return own;
}

export function saveRecords(ruled: Ruled, user_id: number, entries: UserAlertRule[]) {
  records.set(`${ruled.key} ${user_id}`, entries.reduce(withEntry, recordsOf(ruled, user_id)));
}

export const saveForAllUsers = ({ key }: Ruled, entry: UserAlertRule) =>
  void forAll.set(key, [...(forAll.get(key) ?? []), entry]);
