/*
 * Describes the requests for alert rules and alert usage, as constants that join a verb, a path
 * and the type of the reply. Rules are reached by thing or by category, and for both also by user.
 * The names in braces are still open here and need values before a path can be used.
 */
import { platform, type Reply, type ReplyState } from "../requests/endpoint";
import type { AlertRule, CustomerAlertUsage, ThingAlertUsage, UserAlertRule } from "../records";

/**
 * `as const` keeps the exact text as the type, so paths built on it can keep their placeholder
 * names there too.
 */
const client = "/alert-management/clients/{client_id}" as const;
const application = `${client}/applications/{application_id}` as const;
type RulesReply = Reply<{ alert_rules: AlertRule[] }>;
/**
 * Same key as in `RulesReply`, but the entries are of another type, so the two lists are not
 * interchangeable.
 */
type UserRulesReply = Reply<{ alert_rules: UserAlertRule[] }>;

export const addThingAlertRules = platform
  .post(`${application}/things/{thing_id}/alert-rules/add`)
  .replies<ReplyState>();
export const thingAlertRules = platform
  .get(`${application}/things/{thing_id}/alert-rules/list`)
  .replies<RulesReply>();
export const categoryAlertRules = platform
  .get(`${application}/categories/{category_id}/alert-rules/list`)
  .replies<RulesReply>();
export const userThingAlertRules = platform
  .get(`${application}/users/{user_id}/things/{thing_id}/alert-rules/list`)
  .replies<UserRulesReply>();
export const userCategoryAlertRules = platform
  .get(`${application}/users/{user_id}/categories/{category_id}/alert-rules/list`)
  .replies<UserRulesReply>();

/**
 * Changes one rule, named by `rule_id`; the user's variant further down has no rule in its path.
 */
export const updateThingAlertRule = platform
  .post(`${application}/things/{thing_id}/alert-rules/{rule_id}/edit`)
  .replies<ReplyState>();
export const updateCategoryAlertRule = platform
  .post(`${application}/categories/{category_id}/alert-rules/{rule_id}/edit`)
  .replies<ReplyState>();
/** The entity is "things" or "categories"; its id may be "all". */
export const updateAlertRulesStatus = platform
  .post(`${application}/{entity}/{entity_id}/alert-rules/status`)
  .replies<ReplyState>();
/**
 * Has no `rule_id`: the path names the thing as a whole.
 */
export const resetAlertRules = platform
  .post(`${application}/things/{thing_id}/alert-rules/reset`)
  .replies<ReplyState>();
/** User and entity id may be "all". */
export const updateUserAlertRules = platform
  .post(`${application}/users/{user_id}/{entity}/{entity_id}/alert-rules/edit`)
  .replies<ReplyState>();

export const alertCategories = platform
  .get(`${client}/categories/list`)
  .replies<Reply<{ categories: { id: number; name: string }[] }>>();
/**
 * Usage is asked for by client alone, without an application.
 */
export const thingsAlertUsage = platform
  .get(`${client}/usage/things`)
  .replies<Reply<{ things: ThingAlertUsage[] }>>();
export const customersAlertUsage = platform
  .get(`${client}/usage/customers`)
  .replies<Reply<{ things: CustomerAlertUsage[] }>>();
