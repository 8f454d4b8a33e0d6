import { RoleType } from "@/data/access";
import * as paths from "@/data/paths/alerts";
import type { AlertRuleChangeSet, RuleData, RuleStatusChange, UserAlertRule } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { alertCategories } from "../alerts/defaults";
import {
  applyChanges,
  hasRules,
  recordsOf,
  reset,
  type Ruled,
  ruledCategory,
  ruledThing,
  rulesOf,
  saveForAllUsers,
  saveRecords,
  setStatus,
} from "../alerts/store";
import { customerOf } from "../customers";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { infoOf } from "../things/store";
import { userOf } from "../users";
import { visibleAssets } from "./visible";

const done = { status: "success", message: "Alert rules updated successfully." } as const;
const notAllowed = { status: 403, message: "You are not authorised to change these alerts." } as const;
const unknownRule = failure("One of the rules does not exist any more.");

/** The customer of a rented thing names its partner. It still reaches only its own things. */
function thingsFor(user: Account, client_id: string, thing_id: string): Ruled[] | undefined {
  const ids = thing_id === "all" ? undefined : [thing_id];
  const namesPartner =
    !customerFor(user, client_id) && customerOf(user.client_id)?.vendor_id === Number(client_id);
  const assets = visibleAssets(user, namesPartner ? user.client_id : client_id, ids)?.filter(
    (asset) => !namesPartner || !ids || infoOf(asset).is_rental,
  );
  return assets?.length ? assets.map(ruledThing) : undefined;
}

const isCategory = (id: string) => alertCategories.some((category) => category.id === Number(id));

function categoryFor(user: Account, client_id: string, category_id: string): Ruled | undefined {
  const customer = customerFor(user, client_id);
  return customer && isCategory(category_id) ? ruledCategory(customer.id, Number(category_id)) : undefined;
}

/** Anybody sets the rules of the things that they see; templates are for administrators and managers. */
function changeable(user: Account, client_id: string, entity: string, id: string): Ruled[] | undefined {
  if (entity === "things") return thingsFor(user, client_id, id);
  const category = categoryFor(user, client_id, id);
  const mayEdit = user.role_type === RoleType.administrator || user.role_type === RoleType.manager;
  return category && mayEdit ? [category] : undefined;
}

/** Changes nothing unless all the rules that it names are there. */
function changing(targets: Ruled[] | undefined, ids: unknown[], act: (ruled: Ruled) => void) {
  if (!targets) return notAllowed;
  if (!targets.every((ruled) => hasRules(ruled, ids))) return unknownRule;
  for (const ruled of targets) act(ruled);
  return done;
}

const listing = <Rule>(ruled: Ruled | undefined, read: (ruled: Ruled) => Rule[]) =>
  ruled ? { status: "success" as const, alert_rules: read(ruled) } : refused;

serve(paths.alertCategories, ({ user, params }) =>
  customerFor(user, params.client_id) ? { status: "success", categories: alertCategories } : refused,
);

serve(paths.thingAlertRules, ({ user, params }) =>
  listing(thingsFor(user, params.client_id, params.thing_id)?.[0], rulesOf),
);

serve(paths.categoryAlertRules, ({ user, params }) =>
  listing(categoryFor(user, params.client_id, params.category_id), rulesOf),
);

serve(paths.userThingAlertRules, ({ user, params }) =>
  listing(thingsFor(user, params.client_id, params.thing_id)?.[0], (ruled) =>
    recordsOf(ruled, Number(params.user_id)),
  ),
);

serve(paths.userCategoryAlertRules, ({ user, params }) =>
  listing(categoryFor(user, params.client_id, params.category_id), (ruled) =>
    recordsOf(ruled, Number(params.user_id)),
  ),
);

serve(paths.updateAlertRulesStatus, ({ user, params: { client_id, entity, entity_id }, body }) => {
  const changes = body.alert_rules as RuleStatusChange[];
  const isAll = entity_id === "all";
  return changing(
    changeable(user, client_id, entity, entity_id),
    isAll ? [] : changes.map(({ id }) => id),
    (ruled) => setStatus(ruled, (rule) => changes.find(({ id }) => isAll || id === rule.id)),
  );
});

// A category is reset under the path of things.
serve(paths.resetAlertRules, ({ user, params: { client_id, thing_id }, body }) => {
  const ids = body.alert_rules as number[] | "all";
  const targets = changeable(user, client_id, isCategory(thing_id) ? "categories" : "things", thing_id);
  return changing(targets, ids === "all" ? [] : ids, (ruled) => reset(ruled, ids));
});

function saveData(targets: Ruled[] | undefined, id: string, rule_data: unknown) {
  const updated_rules = [{ rule_id: Number(id), rule_data: rule_data as RuleData }];
  return changing(targets, [Number(id)], (ruled) => applyChanges(ruled, { updated_rules }));
}

serve(paths.updateThingAlertRule, ({ user, params, body }) =>
  saveData(changeable(user, params.client_id, "things", params.thing_id), params.rule_id, body.rule_data),
);

serve(paths.updateCategoryAlertRule, ({ user, params, body }) =>
  saveData(
    changeable(user, params.client_id, "categories", params.category_id),
    params.rule_id,
    body.rule_data,
  ),
);

serve(paths.addThingAlertRules, ({ user, params, body }) => {
  const changes = body as unknown as AlertRuleChangeSet;
  const ids = [...changes.updated_rules.map(({ rule_id }) => rule_id), ...changes.deleted_rules];
  return changing(thingsFor(user, params.client_id, params.thing_id), ids, (ruled) =>
    applyChanges(ruled, changes),
  );
});

serve(paths.updateUserAlertRules, ({ user, params: { client_id, user_id, entity, entity_id }, body }) => {
  const entries = (body.alert_rules ?? []) as UserAlertRule[];
  const targets = changeable(user, client_id, entity, entity_id);
  if (user_id === "all") {
    return changing(targets, [], (ruled) => entries.forEach((entry) => saveForAllUsers(ruled, entry)));
  }
  const person = userOf(user_id)?.account;
  const isAbove = person?.role_type === RoleType.administrator && user.role_type !== RoleType.administrator;
  if (!person || !customerFor(user, person.client_id) || (entity === "categories" && isAbove))
    return notAllowed;
  return changing(
    targets,
    entries.map(({ id }) => id),
    (ruled) => saveRecords(ruled, person.id, entries),
  );
});
