import type { Role, Territory, UserDetail } from "@/data/records";
import type { Scope } from "./drawer/scope";
import { filterTableData } from "./list/rows";
import type { AppChoice, Setting } from "./place";

/* A small client, for the tests of this room. */

export const roleIds = { admin: 1, manager: 2, tracking: 5, fuel: 6 };

export const roles: Role[] = Object.entries(roleIds).map(([name, id]) => ({
  id,
  name,
  role_type: id,
  access: name === "admin" ? "*" : [],
  is_deletable: 0,
}));

export const territories: Territory[] = [
  { id: 1, name: "India", parent_id: 0 },
  { id: 2, name: "West", parent_id: 1, customer_ids: [20] },
  { id: 3, name: "Pune", parent_id: 2, customer_ids: [30] },
  { id: 4, name: "South", parent_id: 1 },
];

export const entry = (application_id: number, role_id: number) => ({
  application_id,
  role_id,
  role_type: role_id,
});

export const rowOf = (user: Partial<UserDetail>, application: AppChoice = "all") =>
  filterTableData(
    { users: [{ contact_id: 7, first_name: "Ann", email: "ann@example.com", ...user }] },
    application,
  )[0];

export function scopeFor(
  setting: Setting,
  changes: Partial<Scope> = {},
  directory: Partial<Scope["directory"]> = {},
): Scope {
  const applications = [16, 1, 17].map((id) => ({
    id,
    name: `Application ${id}`,
    resold: id === 17 ? [16, 4] : [],
  }));
  return {
    setting,
    client_id: 55,
    application_id: setting === "application" ? 16 : 17,
    directory: { roles, applications, allApplications: applications, customers: [], ...directory },
    isAdmin: true,
    hasCustomers: setting === "staff",
    hasTerritories: setting === "staff",
    numberName: "Whatsapp",
    ...changes,
  };
}
