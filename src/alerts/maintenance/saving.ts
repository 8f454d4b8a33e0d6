import { isEqual } from "es-toolkit";
import type { AlertRule, AlertRuleChangeSet, NewMaintenanceRule, RuleData } from "@/data/records";
import { type Chain, daysOf, isSaved, runHourOf } from "./chain";

function runHourFault(rule: AlertRule, next?: AlertRule) {
  if (!runHourOf(rule)) return "Runhour can't be empty !";
  // A follower without run hours is told so in its own turn.
  if (!next || !runHourOf(next)) return undefined;
  if (runHourOf(rule) >= runHourOf(next)) return "Runhour must be greater than the previous !";
  const isLinked = rule.rule_data?.maintenance_max_run_hour === next.rule_data?.maintenance_min_run_hour;
  return isLinked ? undefined : "Invalid Runhour !";
}

function daysFault(rule: AlertRule, next?: AlertRule) {
  if (!daysOf(rule)) return "Days can't be empty !";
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

const sentData = ({ rule_data }: AlertRule): RuleData => ({
  ...rule_data,
  maintenance_min_run_hour: rule_data?.maintenance_min_run_hour || 0,
  maintenance_time_period: rule_data?.maintenance_time_period || 0,
});

/** The platform's maintenance template, with its messages and the ticket that it opens. */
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
  is_active: 1,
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

export const isAffected = (saved: Chain, edited: Chain) =>
  Object.values(createApiBody(saved, edited)).some((list: unknown[]) => list.length > 0);
