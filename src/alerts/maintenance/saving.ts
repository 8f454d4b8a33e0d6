import { isEqual, mapValues, xor } from "es-toolkit";
import { changesTo } from "@/data/edits";
import type { AlertRule, AlertRuleChangeSet, NewMaintenanceRule, RuleData } from "@/data/records";
import { INVALID_DATA } from "@/kit/controls/refuse-entry";
import { groupNameOf, isMainRule } from "../records/rules";
import { type Chain, daysOf, isSaved, runHourOf } from "./chain";

function runHourFault(rule: AlertRule, next?: AlertRule) {
  if (!runHourOf(rule)) return "Runhour can't be empty !";
  if (runHourOf(rule) < 0) return "Invalid Runhour !";
  // A follower without run hours is told so in its own turn.
  if (!next || !runHourOf(next)) return undefined;
  if (runHourOf(rule) >= runHourOf(next)) return "Runhour must be greater than the previous !";
  const isLinked = rule.rule_data?.maintenance_max_run_hour === next.rule_data?.maintenance_min_run_hour;
  return isLinked ? undefined : "Invalid Runhour !";
}

function daysFault(rule: AlertRule, next?: AlertRule) {
  if (!daysOf(rule)) return "Days can't be empty !";
  if (daysOf(rule) < 0) return INVALID_DATA;
  const isLate = next && daysOf(next) && daysOf(rule) >= daysOf(next);
  return isLate ? "Days must be greater than the previous !" : undefined;
}

/** The first thing that is wrong with a chain, in the user's words. */
export function validateRules(chain: Chain): string | undefined {
  const [usesHours, usesDays] = [chain.some(runHourOf), chain.some(daysOf)];
  if (chain.length > 0 && !usesHours && !usesDays) return "Fields can't be empty !";
  for (const [place, rule] of chain.entries()) {
    const fault =
      (usesHours && runHourFault(rule, chain[place + 1])) ||
      (usesDays && daysFault(rule, chain[place + 1])) ||
      (!rule.rule_data?.next_maintenance_name && "Next maintenance not available !");
    if (fault) return fault;
  }
  return undefined;
}

/** They follow the fields of this rule or the next, and are emptied with them. */
const followers = new Set([
  "maintenance_max_run_hour",
  "maintenance_required_runhour",
  "maintenance_required_timout",
  "next_maintenance_start_runhour",
]);

/** The platform takes whole numbers, 0 for what is not set. */
const sentData = ({ rule_data }: AlertRule): RuleData => ({
  ...mapValues(rule_data ?? {}, (value, key) => (value === "" && followers.has(String(key)) ? 0 : value)),
  maintenance_min_run_hour: rule_data?.maintenance_min_run_hour || 0,
  maintenance_time_period: rule_data?.maintenance_time_period || 0,
});

/** The platform's maintenance template, with its messages and the work order that it opens. */
const newRuleOf = (rule: AlertRule): NewMaintenanceRule => ({
  rule_data: sentData(rule),
  data_type: 1,
  art_id: 286,
  tags: ["Maintenance"],
  rule_actions: [
    {
      type: "alert",
      modes: [
        { mode: "email", template_id: 104 },
        { mode: "mobile_app", template_id: 105 },
        { mode: "sms", template_id: 106 },
      ],
    },
    { type: "ticket_generation", upon: "violation" },
  ],
  is_active: rule.is_active ? 1 : 0,
});

export function createApiBody(saved: Chain, edited: Chain): AlertRuleChangeSet {
  const savedData = new Map(saved.map(({ id, rule_data }) => [id, rule_data]));
  return {
    added_rules: edited.filter((rule) => !isSaved(rule)).map(newRuleOf),
    updated_rules: edited
      .filter((rule) => isSaved(rule) && !isEqual(rule.rule_data, savedData.get(rule.id)))
      .map((rule) => ({ rule_id: rule.id, rule_data: sentData(rule) })),
    deleted_rules: saved.filter(({ id }) => !edited.some((rule) => rule.id === id)).map(({ id }) => id),
  };
}

/**
 * An edited chain over the one that is stored now, which others may have changed since it was loaded.
 * Nothing if it has other rules by now: then the links between them can't be mended here.
 */
export function editedOver(stored: Chain, loaded: Chain, edited: Chain): Chain | undefined {
  const idsOf = (chain: Chain) => chain.map(({ id }) => id);
  if (xor(idsOf(stored), idsOf(loaded)).length > 0) return undefined;
  const dataIn = (chain: Chain, id: number) => chain.find((rule) => rule.id === id)?.rule_data ?? {};
  return edited.map((rule) => {
    // A new pre-alert is as active as its step, which may have been switched since.
    if (!isSaved(rule)) {
      const main = stored.find((one) => isMainRule(one) && groupNameOf(one) === groupNameOf(rule));
      return { ...rule, is_active: (main ?? rule).is_active };
    }
    const changes = changesTo(dataIn(loaded, rule.id), rule.rule_data ?? {});
    return { ...rule, rule_data: { ...dataIn(stored, rule.id), ...changes } };
  });
}

export const isAffected = (saved: Chain, edited: Chain) =>
  Object.values(createApiBody(saved, edited)).some((list: unknown[]) => list.length > 0);
