/*
 * Builds the users that each client starts with. firstUsersOf takes the client's entries in
 * accounts, adds three colleagues with fixed peculiarities and, for one client, fills up with a
 * generated crew. Each user starts as a settledUser who sees everything, and some are then changed
 * in place. A user holds the account object itself, not a copy, so a role given here is also the
 * account's role.
 */
import { RoleType } from "@/data/access";
import { accounts, type Account } from "../accounts";
import { customers, type DemoCustomer } from "../customers";
import { startedAt } from "../world/clock";
import { numberThings } from "../world/ids";
import { BRANCH_MANAGER, SHIFT_LEAD } from "./roles";
import { membership, newUser, type DemoUser } from "./user";

const HOUR = 3600;

/** Somebody who has been here for long, and sees everything of the client. */
export function settledUser(customer: DemoCustomer, account: Account): DemoUser {
  const served = customers.filter(({ vendor_id }) => vendor_id === customer.id);
  // For account id 3008001 the last login lies 22 hours (1 + 21) and 39 minutes before the start.
  return newUser(account, {
    email_verified: Boolean(account.email),
    mobile_verified: true,
    last_login: startedAt - (1 + (account.id % 90)) * HOUR - (account.id % 53) * 60,
    memberships: [membership(customer.application_id, account.role_type)],
    applications: [...new Set([customer, ...served].map(({ application_id }) => application_id))],
    industries: "*",
    industry_sets: "*",
    territory_ids: "*",
  });
}

function colleague(customer: DemoCustomer, place: number, name: string, designation: string): DemoUser {
  // Places 1 to 3 are the colleagues and the crew starts at 4, so ids within a client differ:
  // place 4 at client 3008 gives 3008004 and the number +918003008004. A place must stay below
  // 1000, or it would run into the next client's ids.
  const id = customer.id * 1000 + place;
  const login = place <= 3 ? name.split(" ")[0]! : name.replace(" ", ".");
  const account: Account = {
    id,
    name,
    email: `${login.toLowerCase()}@client${customer.id}.kelvra.example`,
    mobile_no: `+91${8_000_000_000 + id}`,
    client_id: customer.id,
    role_type: RoleType.manager,
    shows: "",
    hasPassword: true,
  };
  return { ...settledUser(customer, account), designation };
}

const firstThings = (customer: DemoCustomer, count: number) =>
  numberThings(customer)
    .slice(0, count)
    .map(({ id }) => id);

/** A colleague who sees all and has two numbers, one who is reached only by phone, and one with few things. */
function colleaguesOf(customer: DemoCustomer): DemoUser[] {
  const asha = colleague(customer, 1, "Asha Menon", "Plant Manager");
  const noel = colleague(customer, 2, "Noel Dias", "Operator");
  const farid = colleague(customer, 3, "Farid Khan", "Technician");
  asha.further_numbers = [`+91${7_000_000_000 + asha.account.id}`];
  // settledUser has already derived email_verified from the address that colleague made up, so
  // clearing the address needs the flag reset as well.
  noel.account.email = "";
  Object.assign(noel, { email_verified: false, territory_ids: [] });
  farid.memberships[0]!.thing_ids = firstThings(customer, 2);
  if (customer.id === 1100) Object.assign(farid, { territory_ids: [3], industries: [3001] });
  return [asha, noel, farid];
}

const firstNames = ["Bina", "Colin", "Divya", "Emil", "Hana", "Imran", "Jaya", "Karl"];
const lastNames = ["Patel", "Brook", "Iyer", "Novak", "Sethi"];
const designations = ["Dispatcher", "Fleet Supervisor", "", "Electrician", "Yard Manager"];

/**
 * The membership's role and the account's type must change together. Where the role's id is not
 * itself a type, as with SHIFT_LEAD, the type has to be given; otherwise the id serves as both.
 */
function giveRole(user: DemoUser, role_id: number, role_type = role_id) {
  user.memberships[0]!.role_id = role_id;
  user.account.role_type = role_type;
}

/** What sets one of the large crew apart; they take turns. */
const traits: ((user: DemoUser, customer: DemoCustomer) => unknown)[] = [
  (user) => Object.assign(user, { email_verified: false, mobile_verified: false, last_login: 0 }),
  (user) => (user.mobile_verified = false),
  (user) => (user.memberships[0]!.is_active = false),
  (user) => {
    giveRole(user, RoleType.tracking);
    Object.assign(user, { employee_id: `E-${user.account.id % 1000}`, last_login: 0 });
  },
  (user) => {
    // The fifth trait falls to index 4, hence place 8 and user 3008008, whose second application a
    // test relies on. Reordering the traits hands them to other people.
    user.memberships.push(membership(1, RoleType.manager));
    user.applications.push(1);
  },
  (user, customer) => (user.memberships[0]!.thing_ids = firstThings(customer, 6)),
  (user) => giveRole(user, SHIFT_LEAD, RoleType.manager),
  (user) => giveRole(user, RoleType.administrator),
  (user) => giveRole(user, 4),
  (user) => (user.memberships[0]!.thing_ids = []),
];

/** Enough people for three pages. */
const LARGE_CREW = { client_id: 3008, size: 45 };

function crewOf(customer: DemoCustomer, size: number): DemoUser[] {
  return Array.from({ length: size }, (_, index) => {
    // Eight first and five last names share no factor, so 40 people pass before a pair repeats;
    // index 8 is Bina Novak.
    const name = `${firstNames[index % firstNames.length]} ${lastNames[index % lastNames.length]}`;
    const user = colleague(customer, 4 + index, name, designations[index % designations.length]!);
    traits[index % traits.length]!(user, customer);
    return user;
  });
}

function listedUser(customer: DemoCustomer, account: Account): DemoUser {
  const user = settledUser(customer, account);
  if (account.email.startsWith("manager@")) {
    giveRole(user, BRANCH_MANAGER, RoleType.manager);
    Object.assign(user, { territory_ids: [4], industries: [] });
  }
  return user;
}

export function firstUsersOf(customer: DemoCustomer): DemoUser[] {
  if (customer.has_no_contacts) return [];
  const listed = accounts
    .filter(({ client_id }) => client_id === customer.id)
    .map((account) => listedUser(customer, account));
  const known = [...listed, ...colleaguesOf(customer)];
  if (customer.id !== LARGE_CREW.client_id) return known;
  // The size counts everybody: with five known users the crew has 40.
  return [...known, ...crewOf(customer, LARGE_CREW.size - known.length)];
}
