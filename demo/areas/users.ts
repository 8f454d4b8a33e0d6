import { RoleType, type AccessKey } from "@/data/access";
import * as paths from "@/data/paths/users";
import type { UserRecord } from "@/data/records";
import { customerFor, may } from "../access";
import type { Account } from "../accounts";
import { replyTo } from "../replies";
import { refused, serve } from "../serve";
import { peopleOf, removeUser, userOf, usersOf } from "../users";
import { roleOf } from "../users/roles";
import { addUser, objectionToUser, saveUser } from "../users/saving";
import type { DemoUser } from "../users/user";

const notAllowed = { status: 403, message: "You are not authorised to change this user." } as const;

serve(paths.clientUsersList, ({ user, params: { client_id, application_id } }) => {
  const customer = customerFor(user, client_id);
  if (!customer) return refused;
  const user_details = usersOf(customer.id).filter(
    ({ role_details }) =>
      application_id === "all" ||
      role_details?.some((entry) => entry.application_id === Number(application_id)),
  );
  return { status: "success", user_details };
});

/** Within the own client, only an administrator makes or touches an administrator. */
const outranks = (caller: Account, client_id: number, role_type?: number) =>
  role_type === RoleType.administrator &&
  caller.role_type !== RoleType.administrator &&
  caller.client_id === client_id;

const givesHigherRole = (caller: Account, client_id: number, { application_details = [] }: UserRecord) =>
  application_details.some(({ role_id }) => outranks(caller, client_id, roleOf(role_id)?.role_type));

serve(paths.addClientUser, ({ user, params, body }) => {
  const customer = customerFor(user, params.client_id);
  if (!customer) return notAllowed;
  // Whoever makes a customer, in customer management or with an order, makes its first user.
  const isFirst =
    peopleOf(customer.id).length === 0 &&
    (may(user, "IndustryManagement:Add") || may(user, "ThingsRental:ThingsRental"));
  if (!(isFirst || may(user, "UserManagement:Add")) || givesHigherRole(user, customer.id, body)) {
    return notAllowed;
  }
  return replyTo(objectionToUser(body, customer.id) ?? void addUser(customer, body));
});

function targetOf(caller: Account, params: { client_id: string; user_id: string }): DemoUser | undefined {
  const target = userOf(params.user_id);
  return target && target.account.client_id === customerFor(caller, params.client_id)?.id
    ? target
    : undefined;
}

/** Changes a user for somebody who may: `act` checks first, and answers with its objection. */
function write(
  caller: Account,
  params: { client_id: string; user_id: string },
  right: AccessKey,
  act: (target: DemoUser) => string | void,
) {
  const target = targetOf(caller, params);
  if (!target || !may(caller, right)) return notAllowed;
  if (outranks(caller, target.account.client_id, target.account.role_type)) return notAllowed;
  return replyTo(act(target));
}

serve(paths.editUserDetails, ({ user, params, body }) => {
  const client_id = Number(params.client_id);
  if (givesHigherRole(user, client_id, body)) return notAllowed;
  return write(
    user,
    params,
    "UserManagement:Edit",
    (target) =>
      objectionToUser(body, client_id, target) ?? saveUser(target, body, user.client_id === client_id),
  );
});

const idsOf = (sent: unknown) => (Array.isArray(sent) ? sent.map(Number) : []);

serve(paths.deleteClientUser, ({ user, params, body }) =>
  write(user, params, "UserManagement:Delete", (target) => {
    if (target.account === user) return "You cannot delete your own account.";
    const gone = idsOf(body.applications);
    target.memberships = target.memberships.filter(({ application_id }) => !gone.includes(application_id));
    target.applications = target.applications.filter((id) => !gone.includes(id));
    return target.memberships.length === 0 ? removeUser(target) : undefined;
  }),
);

serve(paths.updateUserStatus, ({ user, params, body }) =>
  write(user, params, "UserManagement:Deactivate", (target) => {
    if (target.account === user) return "You cannot deactivate your own account.";
    const named = idsOf(body.application_details);
    const entries = target.memberships.filter(({ application_id }) => named.includes(application_id));
    for (const entry of entries) entry.is_active = body.is_active === 1;
    return entries.length === 0 ? "The user has none of these applications." : undefined;
  }),
);

serve(paths.resendUserInvitation, ({ user, params, body }) => {
  const account = targetOf(user, params)?.account;
  if (!account || !(may(user, "UserManagement:Add") || may(user, "UserManagement:Edit"))) {
    return { status: 403, message: "You are not authorised to invite users." };
  }
  const to = body.channel === "email" ? account.email : account.mobile_no;
  if (to) console.log(`Invitation for ${to}`);
  return replyTo(to ? undefined : "The user can't be reached this way.");
});
