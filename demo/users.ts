import { RoleType } from "@/data/access";
import type { UserDetail } from "@/data/records";
import { accounts, type Account } from "./accounts";
import { customers, type DemoCustomer } from "./customers";
import { numberThings } from "./world/ids";

/** Somebody of a client. Who can sign in has an account of the same id. */
export interface DemoUser extends UserDetail {
  client_id: number;
}

function userOf(customer: DemoCustomer, role_type: number, person: UserDetail): DemoUser {
  const { id: client_id, application_id } = customer;
  return {
    client_id,
    status: 1,
    applications: [application_id],
    role_details: [{ application_id, role_id: role_type, role_type, login_allowed: true }],
    industries: "*",
    things: "*",
    territory_ids: "*",
    ...person,
  };
}

/** What people can change in their own profile. */
function profileOf({ id, name, email, mobile_no }: Account): UserDetail {
  const [first_name, ...rest] = name.split(" ");
  return { contact_id: id, first_name, last_name: rest.join(" "), email, mobile_no: [mobile_no] };
}

/** Everybody has a colleague who sees all, one who is reached only by phone, and one with few things. */
function colleaguesOf(customer: DemoCustomer): UserDetail[] {
  const email = (name: string) => `${name}@client${customer.id}.kelvra.example`;
  const things = numberThings(customer).map(({ id }) => id);
  return [
    { first_name: "Asha", last_name: "Menon", designation: "Plant Manager", email: email("asha") },
    { first_name: "Noel", last_name: "Dias", designation: "Operator", email: "" },
    {
      first_name: "Farid",
      last_name: "Khan",
      designation: "Technician",
      email: email("farid"),
      things: things.slice(0, 2),
    },
  ].map((person, index) => {
    const contact_id = customer.id * 1000 + index + 1;
    return { ...person, contact_id, mobile_no: [`+91${8_000_000_000 + contact_id}`] };
  });
}

export const users: DemoUser[] = customers.flatMap((customer) => [
  ...accounts
    .filter(({ client_id }) => client_id === customer.id)
    .map((account) => userOf(customer, account.role_type, profileOf(account))),
  ...colleaguesOf(customer).map((person) => userOf(customer, RoleType.manager, person)),
]);

export const usersOf = (client_id: number): DemoUser[] =>
  users
    .filter((user) => user.client_id === client_id)
    .map((user) => {
      const account = accounts.find(({ id }) => id === user.contact_id);
      return account ? { ...user, ...profileOf(account) } : user;
    });
