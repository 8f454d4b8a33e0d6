import { RoleType } from "@/data/access";
import { isEmailAddress } from "@/data/checks/email";
import type { UserRecord } from "@/data/records";
import type { Account } from "../accounts";
import { customerOf, type DemoCustomer } from "../customers";
import { accountOf } from "../sessions";
import { keepUser, mainMembership } from "../users";
import { roleOf, rolesOf } from "./roles";
import { newUser, type DemoUser, type Membership } from "./user";

const emailOf = ({ email = "" }: UserRecord) => email.trim().toLowerCase();
const numberOf = ({ mobile_no = "" }: UserRecord) => [mobile_no].flat()[0] ?? "";
const nameOf = ({ first_name = "", last_name = "" }: UserRecord) => `${first_name} ${last_name}`.trim();

const choiceOf = (sent: unknown): number[] | "*" =>
  [sent].flat().includes("*") ? "*" : Array.isArray(sent) ? sent.map(Number) : [];

/** What is wrong with a record for a new user, or for the stored one. */
export function objectionToUser(record: UserRecord, client_id: number, stored?: DemoUser) {
  const entries = record.application_details ?? [];
  const [email, mobile_no] = [emailOf(record), numberOf(record)];
  const isTaken = (holder?: Account) => holder !== undefined && holder !== stored?.account;
  const isKnown = ({ application_id = 0, role_id }: (typeof entries)[number]) =>
    rolesOf(client_id, application_id).some(({ id }) => id === role_id);
  if (!nameOf(record)) return "A user needs a name.";
  if (entries.length === 0 || !entries.every(isKnown)) return "A user needs a role in each application.";
  if (!email && !mobile_no && !record.employee_id && !record.tracking_id) {
    return "A user needs an e-mail address or a number.";
  }
  if (email && !isEmailAddress(email)) return "This is no e-mail address.";
  if (email && isTaken(accountOf({ email_id: email })))
    return "Another user has this e-mail address already.";
  if (mobile_no && isTaken(accountOf({ mobile_no }))) return "Another user has this number already.";
  return undefined;
}

/**
 * Replaces what is stored. Only `things` null leaves the things as they are, and a client that
 * edits its own user leaves the roles of the applications that it doesn't name.
 */
export function saveUser(user: DemoUser, record: UserRecord, keepsOtherRoles: boolean) {
  const { account, memberships: before } = user;
  const sent = (record.application_details ?? []).map((entry): Membership => {
    const stored = before.find(({ application_id }) => application_id === entry.application_id);
    // The things of an entry count where none are sent beside it.
    const isOwnChoice = record.things === null || (!stored && entry.thing_ids !== undefined);
    return {
      application_id: Number(entry.application_id),
      role_id: Number(entry.role_id),
      reports_to: Number(entry.reports_to ?? 0),
      is_active: stored?.is_active ?? true,
      thing_ids: choiceOf(isOwnChoice ? (entry.thing_ids ?? stored?.thing_ids) : record.things),
    };
  });
  const isSent = ({ application_id }: Membership) =>
    sent.some((one) => one.application_id === application_id);
  user.memberships = [...sent, ...(keepsOtherRoles ? before.filter((entry) => !isSent(entry)) : [])];
  user.email_verified &&= account.email === emailOf(record);
  user.mobile_verified &&= account.mobile_no === numberOf(record);
  user.further_numbers = [record.mobile_no ?? ""].flat().slice(1);
  user.designation = record.designation ?? "";
  // Only a partner's people reach applications in which they have no role.
  const reached = customerOf(account.client_id)?.is_vendor ? (record.applications ?? []) : [];
  user.applications = [...new Set([...reached, ...user.memberships.map((entry) => entry.application_id)])];
  user.industries = choiceOf(record.industries);
  user.industry_sets = choiceOf(record.industry_sets);
  user.territory_ids = choiceOf(record.territory_ids);
  user.employee_id = record.employee_id ?? "";
  user.tracking_id = record.tracking_id ?? "";
  account.name = nameOf(record);
  account.email = emailOf(record);
  account.mobile_no = numberOf(record);
  account.role_type = roleOf(mainMembership(user)?.role_id)?.role_type ?? RoleType.manager;
}

/** Above the ids of all who were here from the start. */
let lastId = 90_000_000;

/** The record has passed `objectionToUser`. The new user can sign in with the password that all have. */
export function addUser(customer: DemoCustomer, record: UserRecord): DemoUser {
  const account: Account = {
    id: ++lastId,
    client_id: customer.id,
    name: "",
    email: "",
    mobile_no: "",
    role_type: RoleType.manager,
    shows: "",
    hasPassword: true,
  };
  const user = newUser(account, { documents: record.documents });
  saveUser(user, record, false);
  keepUser(user);
  return user;
}
