/*
 * Lists, adds, edits and deletes the roles that a customer has in one application. Each change
 * first calls rolesFor, which gives the roles only to a user with the right for that change.
 * Editing and deleting then pick their role with customRole, and a new or changed name is compared
 * with the other roles of the same place before anything is written.
 */
import { RoleType, type AccessKey } from "@/data/access";
import * as paths from "@/data/paths/users";
import type { RoleRecord } from "@/data/records";
import { customerFor, may } from "../access";
import type { Account } from "../accounts";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { peopleOf } from "../users";
import { rightsCatalogue } from "../users/rights-catalogue";
import { roles, rolesOf, type DemoRole } from "../users/roles";
import { now } from "../world/clock";

const notAllowed = { status: 403, message: "You are not authorised to change roles." } as const;

interface Params {
  /**
   * Adding a role has no role_id yet, which is why it is optional.
   */
  client_id: string;
  application_id: string;
  role_id?: string;
}

serve(paths.rolesList, ({ user, params }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return refused;
  const roles_list = rolesOf(customer.id, params.application_id);
  return { status: "success", roles_list, access_list: rightsCatalogue };
});

/** The roles of the place, for somebody who has the right there. */
function rolesFor(user: Account, params: Params, right: AccessKey) {
  const customer = customerFor(user, params.client_id);
  return customer && may(user, right) ? rolesOf(customer.id, params.application_id) : undefined;
}

/**
 * A role with is_deletable 0 counts as not found, so it can be neither edited nor deleted. Missing
 * rights pass through as undefined, and callers need only one test.
 */
const customRole = (among: DemoRole[] | undefined, { role_id }: Params) =>
  among?.find(({ id, is_deletable }) => id === Number(role_id) && is_deletable);

/**
 * Taking just these three fields keeps an id or is_deletable in the body from reaching the stored
 * role. An edit should send all three, because one left out is stored as empty.
 */
function fieldsOf({ name = "", description = "", access = [] }: Partial<RoleRecord>) {
  return { name: name.trim(), description, access };
}

/**
 * Expects a name that fieldsOf has trimmed, or else one of mere spaces would pass.
 */
function objectionTo(name: string, others: DemoRole[]) {
  if (!name) return failure("A role needs a name.");
  const isTaken = others.some((role) => role.name.toLowerCase() === name.toLowerCase());
  return isTaken ? failure("A role of this name exists already.") : undefined;
}

/**
 * The first id given is 1001. The counter never goes back, so a deleted role's id is not used
 * again.
 */
let lastId = 1000;

serve(paths.addRole, ({ user, params, body }) => {
  const others = rolesFor(user, params, "RoleManagement:Add");
  if (!others) return notAllowed;
  const fields = fieldsOf(body);
  const objection = objectionTo(fields.name, others);
  if (objection) return objection;
  roles.push({
    ...fields,
    id: ++lastId,
    client_id: Number(params.client_id),
    application_id: Number(params.application_id),
    role_type: RoleType.manager,
    created_by: user.name,
    created_on: now(),
    is_deletable: 1,
  });
  return { status: "success" };
});

serve(paths.editUserRole, ({ user, params, body }) => {
  const all = rolesFor(user, params, "RoleManagement:Edit");
  const role = customRole(all, params);
  // No role is found without all, but TypeScript can't tell, and all is filtered below.
  if (!all || !role) return notAllowed;
  const fields = fieldsOf(body);
  // The role itself is left out, so that it can keep its name.
  const objection = objectionTo(
    fields.name,
    all.filter((other) => other !== role),
  );
  if (objection) return objection;
  Object.assign(role, fields);
  return { status: "success" };
});

serve(paths.deleteRole, ({ user, params }) => {
  const role = customRole(rolesFor(user, params, "RoleManagement:Delete"), params);
  if (!role) return notAllowed;
  // A person can have several memberships, and one that names this role would be left pointing at
  // nothing.
  const entries = peopleOf(Number(params.client_id)).flatMap(({ memberships }) => memberships);
  if (entries.some(({ role_id }) => role_id === role.id)) {
    return failure("This role is in use. Give its users another role first.");
  }
  roles.splice(roles.indexOf(role), 1);
  return { status: "success" };
});
