import type { ClientApplication, Id } from "../requests/endpoint";
import * as paths from "../paths/alerts";
import type { AlertRuleChangeSet, RuleData, RuleStatusChange, UserAlertRule } from "../records";
import { chosen, queryOf, send } from "../requests/send";

type RuledEntity = "things" | "categories";
interface ClientThing extends ClientApplication {
  thing_id: Id;
}

export const addThingAlertRules = ({
  added_rules,
  updated_rules,
  deleted_rules,
  ...of
}: ClientThing & AlertRuleChangeSet) =>
  send(paths.addThingAlertRules, of, { body: { added_rules, updated_rules, deleted_rules } });

export const getThingAlertRules = (client_id: Id, application_id: Id, thing_id: Id) =>
  send(paths.thingAlertRules, { client_id, application_id, thing_id });

export const getCategoryAlertRules = (client_id: Id, application_id: Id, category_id: Id) =>
  send(paths.categoryAlertRules, { client_id, application_id, category_id });

export const getUserThingAlertRules = (client_id: Id, application_id: Id, user_id: Id, thing_id: Id) =>
  send(paths.userThingAlertRules, { client_id, application_id, user_id, thing_id });

export const getUserCategoryAlertRules = (client_id: Id, application_id: Id, user_id: Id, category_id: Id) =>
  send(paths.userCategoryAlertRules, { client_id, application_id, user_id, category_id });

type RuleChange = ClientThing & { rule_id: Id; rule_data: RuleData };

export const updateThingAlertRule = ({ rule_data, ...of }: RuleChange) =>
  send(paths.updateThingAlertRule, of, { body: { rule_data } });

/** `thing_id` carries the category's id. */
export const updateCategoryAlertRule = ({ rule_data, thing_id, ...of }: RuleChange) =>
  send(paths.updateCategoryAlertRule, { ...of, category_id: thing_id }, { body: { rule_data } });

export const updateAlertRulesStatus = ({
  alert_rules,
  ...of
}: ClientApplication & { entity: RuledEntity; entity_id: Id; alert_rules: RuleStatusChange[] }) =>
  send(paths.updateAlertRulesStatus, of, { body: { alert_rules } });

/** Sets rules back to their defaults. */
export const resetAlertRules = ({ alert_rules, ...of }: ClientThing & { alert_rules: Id[] | "all" }) =>
  send(paths.resetAlertRules, of, { body: { alert_rules } });

export const updateUserAlertRules = ({
  alert_rules,
  ...of
}: ClientApplication & {
  user_id: Id;
  entity: RuledEntity;
  entity_id: Id;
  alert_rules?: UserAlertRule[];
}) => send(paths.updateUserAlertRules, of, { body: { alert_rules } });

export const getAlertCategories = (client_id: Id) => send(paths.alertCategories, { client_id });

export const getThingsAlertUsage = (
  client_id: Id,
  monthly: boolean,
  filter: string,
  from_time: number,
  upto_time: number,
) =>
  send(
    paths.thingsAlertUsage,
    { client_id },
    { query: queryOf({ from_time, upto_time, monthly: chosen(monthly), filter: chosen(filter) }) },
  );

export const getCustomersAlertUsage = (client_id: Id, from_time: number, upto_time: number) =>
  send(paths.customersAlertUsage, { client_id }, { query: queryOf({ from_time, upto_time }) });
