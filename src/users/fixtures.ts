import type { Role, Territory, UserDetail } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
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

export const ann: UserDetail = {
  contact_id: 7,
  first_name: "Ann",
  last_name: "Lee",
  designation: "Fitter",
  email: "ann@example.com",
  email_verified: true,
  mobile_no: ["+919000000001", "+917000000002"],
  last_login: Date.parse("2024-02-03T08:35:00Z") / 1000,
  role_details: [entry(16, roleIds.manager), entry(17, roleIds.admin)],
  activation_status_details: [
    { application_id: 16, is_active: 0 },
    { application_id: 17, is_active: 1 },
  ],
  applications: [16, 4],
  things: [5, 6],
  territory_ids: [3, 4],
};
export const bo: UserDetail = {
  contact_id: 8,
  first_name: "Bo",
  mobile_no: ["+919000000003"],
  role_details: [entry(16, roleIds.tracking)],
  activation_status_details: [{ application_id: 16, is_active: 1 }],
  things: "*",
};

export const auditor = {
  id: 9,
  name: "Auditor",
  role_type: roleIds.manager,
  description: "Reads along",
  access: ["V:V"],
  created_by: "Asha",
  created_on: Date.parse("2024-02-03T08:35:00Z") / 1000,
  is_deletable: 1,
};

const thingsNamed = (...names: string[]) => ({
  things: names.map((name, place) => ({ id: place + 5, name })),
});

/** By the end of what is asked. */
const answers = {
  "roles/list": {
    roles_list: [...roles, auditor],
    access_list: {
      version: 3,
      access_groups: [
        { group_name: "View", access_list: [{ key: "V:V", name: "View" }] },
        { group_name: "Add", access_list: [{ key: "A:A", name: "Add" }] },
      ],
    },
  },
  "/clients/55/applications/16/things/list": thingsNamed("Pump", "Boiler"),
  "/clients/9/applications/16/things/list": thingsNamed("Crane", "Mixer"),
  "/clients/55/territories/list": { data: territories },
  "/clients/55/customers/list": {
    applications: [
      { id: 4, name: "Flow" },
      { id: 16, name: "Machines" },
      { id: 17, name: "Partners" },
    ],
    customers: [
      { id: 1, name: "Owner" },
      { id: 20, name: "Mill" },
    ],
  },
  details: {
    client_time_zone: "Asia/Dubai",
    client_time_format: "12_hr",
    application_details: [
      {
        application_id: 16,
        application_name: "Machines",
        role_details: [{ role_id: roleIds.manager, role_name: "Foreman" }],
      },
      { application_id: 17, application_name: "Partners", applications: { 4: {} } },
    ],
  },
};

/** A platform for what this room asks and sends. What a test says goes first. */
export const platformWith = (more: Record<string, object>) => fakeAnswers({ ...more, ...answers, ...more });
