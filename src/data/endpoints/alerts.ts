import type { ClientApplication, ClientThing, Id, Ids, TimeWindow } from "../requests/endpoint";
import * as paths from "../paths/alerts";
import type { AlertRuleChangeSet, RuleData, RuleStatusChange, UserAlertRule } from "../records";
import { chosen, send } from "../requests/send";

type ClientCategory = ClientApplication & Ids<"category_id">;

/** Rules of a thing or a category, whose id is then the entity's. */
interface RuledEntity extends ClientApplication {
  entity: "things" | "categories";
  entity_id: Id;
}

export const addThingAlertRules = (ids: ClientThing, body: AlertRuleChangeSet) =>
  send(paths.addThingAlertRules, ids, { body });

export const getThingAlertRules = (ids: ClientThing) => send(paths.thingAlertRules, ids);
export const getCategoryAlertRules = (ids: ClientCategory) => send(paths.categoryAlertRules, ids);

export const getUserThingAlertRules = (ids: ClientThing & Ids<"user_id">) =>
  send(paths.userThingAlertRules, ids);
export const getUserCategoryAlertRules = (ids: ClientCategory & Ids<"user_id">) =>
  send(paths.userCategoryAlertRules, ids);

export const updateThingAlertRule = (ids: ClientThing & Ids<"rule_id">, body: { rule_data: RuleData }) =>
  send(paths.updateThingAlertRule, ids, { body });

export const updateCategoryAlertRule = (
  ids: ClientCategory & Ids<"rule_id">,
  body: { rule_data: RuleData },
) => send(paths.updateCategoryAlertRule, ids, { body });

export const updateAlertRulesStatus = (ids: RuledEntity, body: { alert_rules: RuleStatusChange[] }) =>
  send(paths.updateAlertRulesStatus, ids, { body });

/** Sets rules back to their defaults. */
export const resetAlertRules = (ids: ClientThing, body: { alert_rules: Id[] | "all" }) =>
  send(paths.resetAlertRules, ids, { body });

export const updateUserAlertRules = (
  ids: RuledEntity & Ids<"user_id">,
  body: { alert_rules?: UserAlertRule[] },
) => send(paths.updateUserAlertRules, ids, { body });

export const getAlertCategories = (client_id: Id) => send(paths.alertCategories, { client_id });

export const getThingsAlertUsage = (
  client_id: Id,
  { from_time, upto_time, monthly, filter }: TimeWindow & { monthly?: boolean; filter?: string },
) =>
  send(
    paths.thingsAlertUsage,
    { client_id },
    { query: { from_time, upto_time, monthly: chosen(monthly), filter: chosen(filter) } },
  );

export const getCustomersAlertUsage = (client_id: Id, { from_time, upto_time }: TimeWindow) =>
  send(paths.customersAlertUsage, { client_id }, { query: { from_time, upto_time } });
