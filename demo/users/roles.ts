/*
 * Holds the roles of the demo, predefined and custom, in one list, and finds them by id or by
 * client and application. Ids are given by position: the predefined roles count from 1 and the
 * custom ones from `BRANCH_MANAGER`, so the order of both tables matters. Users store these ids in
 * their memberships.
 */
import { RoleType, type AccessKey } from "@/data/access";
import type { Role } from "@/data/records";
import { customerOf } from "../customers";
import { startedAt } from "../world/clock";

/**
 * All fields of a role but its key must be present, so readers needn't expect gaps.
 */
export interface DemoRole extends Required<Omit<Role, "key">> {
  /** Both are absent for the predefined roles, which every client has in every application. */
  client_id?: number;
  /**
   * `rolesOf` tells predefined from custom by the missing client, and compares the application for
   * custom roles alone.
   */
  application_id?: number;
}

const viewing: AccessKey[] = [
  "View:View",
  "DeviceManagement:View",
  "ThingManagement:View",
  "IndustryManagement:View",
];
const renting: AccessKey[] = ["ThingsRental:ThingsRental", "View:View"];

/**
 * The place in the table gives id and type: Manager, in second place, gets 2. The order must agree
 * with `RoleType`, so a row put in between would shift the roles after it.
 */
const predefinedRows: [name: string, description: string, access: DemoRole["access"]][] = [
  ["Admin", "May do everything.", "*"],
  ["Manager", "Sees things, devices and customers.", viewing],
  ["Viewer", "", []],
  ["Operator", "Looks after the things.", ["View:View", "ThingManagement:View", "ThingManagement:Edit"]],
  ["Tracking", "Is followed on deliveries, and doesn't sign in.", []],
  ["Fuel Delivery", "Brings fuel and closes work orders.", ["ServiceManagement:ServiceManagement"]],
  ["Sales Representative", "Takes customers on test drives.", renting],
  ["Test Drive Approver", "Approves test drives.", renting],
  ["Test Drive Viewer", "Follows test drives.", renting],
];

/** The id of a predefined role is its type. */
const predefined: DemoRole[] = predefinedRows.map(([name, description, access], index) => ({
  id: index + 1,
  role_type: index + 1,
  name,
  description,
  access,
  created_by: "System",
  created_on: 0,
  is_deletable: 0,
}));

const managing: AccessKey[] = [
  ...viewing,
  "UserManagement:Add",
  "UserManagement:Edit",
  "UserManagement:Deactivate",
  "RoleManagement:Edit",
];

/**
 * The id of the first custom row; the others count on from it.
 */
export const BRANCH_MANAGER = 101;
/**
 * Must match the second custom row. Moving the rows would make this name point to another role.
 */
export const SHIFT_LEAD = 102;

const customRows: [client_id: number, application_id: number, name: string, access: DemoRole["access"]][] = [
  [1100, 17, "Branch Manager", managing],
  [3008, 16, "Shift Lead", [...managing, "ThingManagement:Edit"]],
  [3008, 1, "Compliance Officer", ["View:View", "Workflow:Workflow"]],
  [1, 12, "Support Engineer", [...viewing, "DeviceManagement:CustomCommand", "Analytics:DataAvailability"]],
  [1, 12, "Deputy", "*"],
  [3001, 16, "Night Shift", ["View:View", "ServiceManagement:ServiceManagement"]],
];

/**
 * Custom roles have the manager type, even one with full access, so it is `access` that tells what
 * they allow. The days of creation are spread out: the third row, at index 2, was made 40 + 18 =
 * 58 days before the start.
 */
export const roles: DemoRole[] = [
  ...predefined,
  ...customRows.map(([client_id, application_id, name, access], index) => ({
    id: BRANCH_MANAGER + index,
    role_type: RoleType.manager,
    client_id,
    application_id,
    name,
    description: index % 2 === 0 ? `The ${name.toLowerCase()}'s daily work.` : "",
    access,
    created_by: "Asha Menon",
    created_on: startedAt - (40 + 9 * index) * 86_400,
    is_deletable: 1,
  })),
];

/**
 * Takes numbers and text alike. A missing id becomes NaN, which equals no id, so the result is
 * undefined.
 */
export const roleOf = (id: unknown) => roles.find((role) => role.id === Number(id));

/** The roles of test drives exist for partners only. */
export const rolesOf = (client_id: number, application_id: number | string): DemoRole[] =>
  roles.filter((role) =>
    role.client_id === undefined
      ? role.role_type < RoleType.salesRepresentative || customerOf(client_id)?.is_vendor
      : role.client_id === client_id &&
        (application_id === "all" || role.application_id === Number(application_id)),
  );

/** As a customer's details name them. */
export const roleDetailsOf = (client_id: number, application_id: number) =>
  rolesOf(client_id, application_id).map(({ id, name }) => ({ role_id: id, role_name: name }));
