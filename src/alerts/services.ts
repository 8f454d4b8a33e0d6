import * as alerts from "@/data/endpoints/alerts";
import { getClientCustomersList, getCustomerInfo } from "@/data/endpoints/customers";
import { getClientThingsList } from "@/data/endpoints/things";
import { getClientUsersList } from "@/data/endpoints/users";
import type { AlertRuleChangeSet, RuleData, RuleStatusChange, UserAlertRule } from "@/data/records";
import type { ClientApplication, Id, Unread } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";

const checkRuleReply = <Answer extends object>(request: Promise<Unread<Answer>>) =>
  replyOf(request, "Something went wrong!");

/** Stands for every rule where every thing is meant. */
export const ALL_RULES = 1;

type Of = ClientApplication;

/** What the alert pages ask of the platform. Each rejects unless it was done. */
export const alertRuleServices = {
  fetchCustomerDetails: (customer_id: Id) => checkRuleReply(getCustomerInfo(customer_id)),
  fetchCustomers: (client_id: Id) => checkRuleReply(getClientCustomersList(client_id)),
  fetchUsers: (client_id: Id, application_id: Id) =>
    checkRuleReply(getClientUsersList({ client_id, application_id })),
  fetchThings: (of: Of) => checkRuleReply(getClientThingsList(of)),

  fetchThingRules: (of: Of, thing_id: Id) => checkRuleReply(alerts.getThingAlertRules({ ...of, thing_id })),
  setThingRulesStatus: (of: Of, entity_id: Id, alert_rules: RuleStatusChange[]) =>
    checkRuleReply(alerts.updateAlertRulesStatus({ ...of, entity: "things", entity_id }, { alert_rules })),
  saveThingRuleData: (of: Of, thing_id: Id, rule_id: Id, rule_data: RuleData) =>
    checkRuleReply(alerts.updateThingAlertRule({ ...of, thing_id, rule_id }, { rule_data })),
  saveThingRuleChanges: (of: Of, thing_id: Id, changes: AlertRuleChangeSet) =>
    checkRuleReply(alerts.addThingAlertRules({ ...of, thing_id }, changes)),
  resetThingRules: (of: Of, thing_id: Id, alert_rules: Id[]) =>
    checkRuleReply(alerts.resetAlertRules({ ...of, thing_id }, { alert_rules })),
  resetAllThingRules: (of: Of) =>
    checkRuleReply(alerts.resetAlertRules({ ...of, thing_id: "all" }, { alert_rules: "all" })),
  activateAllThingRules: (of: Of) =>
    checkRuleReply(
      alerts.updateAlertRulesStatus(
        { ...of, entity: "things", entity_id: "all" },
        { alert_rules: [{ id: ALL_RULES, is_active: true }] },
      ),
    ),

  fetchUserThingRules: (of: Of, thing_id: Id, user_id: Id) =>
    checkRuleReply(alerts.getUserThingAlertRules({ ...of, user_id, thing_id })),
  saveUserThingRules: (of: Of, user_id: Id, entity_id: Id, alert_rules: UserAlertRule[]) =>
    checkRuleReply(
      alerts.updateUserAlertRules({ ...of, user_id, entity: "things", entity_id }, { alert_rules }),
    ),
  saveAllUsersThingRules: (of: Of, alert_rules: UserAlertRule[]) =>
    checkRuleReply(
      alerts.updateUserAlertRules(
        { ...of, user_id: "all", entity: "things", entity_id: "all" },
        { alert_rules },
      ),
    ),

  fetchAlertCategories: (client_id: Id) => checkRuleReply(alerts.getAlertCategories(client_id)),
  fetchCategoryRules: (of: Of, category_id: Id) =>
    checkRuleReply(alerts.getCategoryAlertRules({ ...of, category_id })),
  setCategoryRulesStatus: (of: Of, entity_id: Id, alert_rules: RuleStatusChange[]) =>
    checkRuleReply(
      alerts.updateAlertRulesStatus({ ...of, entity: "categories", entity_id }, { alert_rules }),
    ),
  saveCategoryRuleData: (of: Of, category_id: Id, rule_id: Id, rule_data: RuleData) =>
    checkRuleReply(alerts.updateCategoryAlertRule({ ...of, category_id, rule_id }, { rule_data })),
  // The platform reads a category's id from `thing_id` here.
  resetCategoryRules: (of: Of, category_id: Id, alert_rules: Id[]) =>
    checkRuleReply(alerts.resetAlertRules({ ...of, thing_id: category_id }, { alert_rules })),

  fetchUserCategoryRules: (of: Of, category_id: Id, user_id: Id) =>
    checkRuleReply(alerts.getUserCategoryAlertRules({ ...of, user_id, category_id })),
  saveUserCategoryRules: (of: Of, user_id: Id, entity_id: Id, alert_rules: UserAlertRule[]) =>
    checkRuleReply(
      alerts.updateUserAlertRules({ ...of, user_id, entity: "categories", entity_id }, { alert_rules }),
    ),
};
