/*
 * Lists, creates, edits and deletes territories, which form trees in one shared list. Each change
 * starts from `arrangedBy`, whose empty list becomes a refusal because nothing can be found in it.
 * A new or edited record then has to pass `objectionTo` before anything is written. Membership is
 * kept with the people, in their `territory_ids`, so `giveTo` is part of each change.
 */
import { RoleType } from "@/data/access";
import * as paths from "@/data/paths/users";
import type { TerritoryRecord } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import {
  addTerritory,
  branchOf,
  territories,
  territoriesSeenBy,
  territoryRecordOf,
  type DemoTerritory,
} from "../territories";
import { peopleOf } from "../users";

const notAllowed = { status: 403, message: "You are not authorised to change this territory." } as const;

serve(paths.territoriesList, ({ user, params }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  return { status: "success", data: territoriesSeenBy(user, customer.id).map(territoryRecordOf) };
});

/** Administrators and managers arrange what they see. */
function arrangedBy(user: Account, client_id: string): DemoTerritory[] {
  const customer = customerFor(user, client_id);
  // `<=` takes in the manager and the roles with lower numbers; others get an empty list.
  return customer && user.role_type <= RoleType.manager ? territoriesSeenBy(user, customer.id) : [];
}

/**
 * A territory with parent 0 is the top of a tree. It isn't found here, so it can be neither edited
 * nor deleted, though it can be a parent.
 */
const lowerTerritory = (among: DemoTerritory[], territory_id: string) =>
  among.find(({ id, parent_id }) => id === Number(territory_id) && parent_id !== 0);

/**
 * `user_ids` is the full membership, not an addition: whoever is left out loses the territory.
 */
function giveTo(user_ids: number[], { id, client_id }: DemoTerritory) {
  for (const user of peopleOf(client_id)) {
    // These people have no list of ids that could be changed.
    if (user.territory_ids === "*") continue;
    // The id is taken out first and then added again, so it can't stand twice. For territory 5,
    // [2, 5] becomes [2, 5] for a member and [2] for anybody else.
    const others = user.territory_ids.filter((other) => other !== id);
    user.territory_ids = user_ids.includes(user.account.id) ? [...others, id] : others;
  }
}

/**
 * `own` is the territory being edited and is left out for a new one. It is exempt from the name
 * check, as it would otherwise clash with itself. Names need to differ only under the same parent.
 */
function objectionTo({ name, parent_id }: Partial<TerritoryRecord>, own?: DemoTerritory) {
  if (!name?.trim()) return failure("A territory needs a name.");
  const isTaken = territories.some(
    (other) => other !== own && other.parent_id === parent_id && other.name === name.trim(),
  );
  if (isTaken) return failure("A territory of this name exists there already.");
  const isOwnBranch = own && branchOf(own).some(({ id }) => id === parent_id);
  return isOwnBranch ? failure("A territory can't lie inside itself.") : undefined;
}

serve(paths.createTerritory, ({ user, params, body }) => {
  const record: Partial<TerritoryRecord> = body;
  const parent = arrangedBy(user, params.client_id).find(({ id }) => id === record.parent_id);
  if (!parent) return notAllowed;
  const objection = objectionTo(record);
  if (objection) return objection;
  // The customer comes from the parent, not from the request, so a branch stays with one customer.
  giveTo(record.user_ids ?? [], addTerritory(parent.client_id, record.name!.trim(), parent.id));
  return { status: "success" };
});

serve(paths.editTerritory, ({ user, params, body }) => {
  const record: Partial<TerritoryRecord> = body;
  const seen = arrangedBy(user, params.client_id);
  const territory = lowerTerritory(seen, params.territory_id);
  // The old parent may stay even if the user doesn't see it, but a move needs a new parent among
  // those seen.
  const isParentRight =
    record.parent_id === territory?.parent_id || seen.some(({ id }) => id === record.parent_id);
  if (!territory || !isParentRight) return notAllowed;
  const objection = objectionTo(record, territory);
  if (objection) return objection;
  territory.name = record.name!.trim();
  territory.parent_id = record.parent_id!;
  // The record replaces the old one as a whole: leaving out `customer_ids` or `user_ids` empties
  // that list.
  territory.customer_ids = record.customer_ids ?? [];
  giveTo(record.user_ids ?? [], territory);
  return { status: "success" };
});

serve(paths.deleteTerritory, ({ user, params }) => {
  const territory = lowerTerritory(arrangedBy(user, params.client_id), params.territory_id);
  if (!territory) return notAllowed;
  // The branch counts the territory itself, so a length of 1 means that nothing lies below it.
  if (branchOf(territory).length > 1) return failure("Remove its sub territories first.");
  // Membership goes before the territory does, or people would keep an id that no longer exists.
  giveTo([], territory);
  territories.splice(territories.indexOf(territory), 1);
  return { status: "success" };
});
