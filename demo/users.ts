/*
 * Keeps the users in memory by account id and answers what they may do and see. The map starts
 * with the first users of the customers and changes through `keepUser` and `removeUser`, or when a
 * customer leaves. Rights, visible things and sign-in all rest on one membership, the one that
 * `mainMembership` picks, so a change there reaches all three. Stored users are handed out
 * themselves, not as copies.
 */
import { RoleType, type AccessKey } from "@/data/access";
import type { UserDetail } from "@/data/records";
import type { Account } from "./accounts";
import { customerOf, customers, onCustomerLeaving } from "./customers";
import { roleOf } from "./users/roles";
import { firstUsersOf, settledUser } from "./users/seeds";
import type { DemoUser, Membership } from "./users/user";

const byId = new Map(customers.flatMap(firstUsersOf).map((user) => [user.account.id, user]));

/**
 * Takes the id as text too; text that is no number finds nobody.
 */
export const userOf = (id: number | string) => byId.get(Number(id));
export const everybody = () => [...byId.values()];
/**
 * Filters a fresh array, so users may be removed while its result is walked through.
 */
export const peopleOf = (client_id: number) =>
  everybody().filter(({ account }) => account.client_id === client_id);

export const keepUser = (user: DemoUser) => void byId.set(user.account.id, user);
export const removeUser = (user: DemoUser) => void byId.delete(user.account.id);

/** Somebody who has signed up by themselves. */
export const enrol = (account: Account) => keepUser(settledUser(customerOf(account.client_id)!, account));

// With an heir the people move over to it; without one they are removed. The role's type serves as
// the new role id because predefined roles have equal id and type.
onCustomerLeaving(({ id }, heir) => {
  for (const user of peopleOf(id)) {
    if (!heir) removeUser(user);
    else user.account.client_id = heir.id;
    // A custom role stays behind with its client.
    for (const entry of user.memberships) entry.role_id = roleOf(entry.role_id)?.role_type ?? entry.role_id;
  }
});

/** In the application that the user's client opens with, where the user has a role there. */
export function mainMembership({ account, memberships }: DemoUser): Membership | undefined {
  const application_id = customerOf(account.client_id)?.application_id;
  // The first membership stands in where the client's application has none; without memberships
  // the result is undefined.
  return memberships.find((entry) => entry.application_id === application_id) ?? memberships[0];
}

export function rightsOf(account: Account): AccessKey[] | "*" {
  const user = userOf(account.id);
  // An unknown user or role ends in an empty list, so no rights follow from a missing link.
  return (user && roleOf(mainMembership(user)?.role_id)?.access) ?? [];
}

/** Things are given out only among the people of an end customer. */
export function seesThing(account: Account, thing_id: number): boolean {
  const user = userOf(account.id);
  const given = user && mainMembership(user);
  if (!given || given.thing_ids === "*" || account.role_type === RoleType.administrator) return true;
  const client = customerOf(account.client_id);
  // The list of things binds just where the client is no vendor and its plan's `resorce_alocation`
  // is something other than 0.
  return given.thing_ids.includes(thing_id) || client?.plan?.resorce_alocation === 0 || !!client?.is_vendor;
}

/** Why somebody can't sign in; nothing for those who can. */
export function barOf(account: Account): string | undefined {
  const user = userOf(account.id);
  const customer = customerOf(account.client_id);
  // The order decides which reason is given: a missing account comes before a deactivated user,
  // and that before an inactive company.
  if (!user || !customer || account.role_type === RoleType.tracking) return "This account has no sign-in.";
  if (!mainMembership(user)?.is_active) return "Your account has been deactivated.";
  if (customer.status === "inactive" || customer.status === "archived") {
    return "Your company's account is not active.";
  }
  return undefined;
}

function detailOf(user: DemoUser): UserDetail {
  // The fields that go out under another name or shape, and the documents, are taken out here so
  // that the spread below doesn't carry them along.
  const { account, memberships, further_numbers, documents: _documents, ...plain } = user;
  // Splits at the first space: "A B C" becomes "A" and "B C", and a single word leaves the last
  // name empty.
  const [first_name, ...rest] = account.name.split(" ");
  return {
    ...plain,
    contact_id: account.id,
    first_name,
    last_name: rest.join(" "),
    email: account.email,
    mobile_no: [account.mobile_no, ...further_numbers].filter(Boolean),
    status: 1,
    things: mainMembership(user)?.thing_ids,
    role_details: memberships.map(({ is_active: _is_active, ...entry }) => {
      // Looked up on each call, so it follows the role that the membership names now.
      const role_type = roleOf(entry.role_id)?.role_type;
      return { ...entry, role_type, login_allowed: role_type !== RoleType.tracking };
    }),
    activation_status_details: memberships.map(({ application_id, is_active }) => ({
      application_id,
      is_active: Number(is_active),
    })),
  };
}

/** As the users service gives them. */
export const usersOf = (client_id: number): UserDetail[] => peopleOf(client_id).map(detailOf);
