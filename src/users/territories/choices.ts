import { RoleType } from "@/data/access";
import {
  fullNameOf,
  isActiveIn,
  type Named,
  type Role,
  type Territory,
  type UserDetail,
} from "@/data/records";
import { branchOf, type TerritoryTreeNode } from "@/data/territories";
import { isAll } from "../choice";

/** Administrators, and others who see every territory, can't be given one; who can't sign in has no use for it. */
export function assignableUsers(users: readonly UserDetail[], roles: readonly Role[]): Named[] {
  const seesAll = ({ role_details = [], territory_ids }: UserDetail) => {
    const role = role_details.flatMap(({ role_id }) => roles.find(({ id }) => id === role_id) ?? []).at(-1);
    return role && (role.role_type === RoleType.administrator || isAll(territory_ids));
  };
  return users
    .filter((user) => isActiveIn(user, "all") && !seesAll(user))
    .map((user) => ({ id: user.contact_id, name: fullNameOf(user) }));
}

/** Below one of its own descendants, a territory would drop out of the tree with all its branch. */
export function parentChoices(territories: readonly Territory[], edited?: TerritoryTreeNode): Territory[] {
  const own = new Set(branchOf(edited).map(({ key }) => key));
  return territories.filter(({ id }) => !own.has(id));
}
