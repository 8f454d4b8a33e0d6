import { pick } from "es-toolkit";
import type { Id } from "../requests/endpoint";
import * as paths from "../paths/users";
import type { RoleRecord, TerritoryRecord, UserRecord } from "../records";
import { wholeRoles, wholeTerritories, wholeUsers } from "../records/whole-lists";
import { send } from "../requests/send";

/** The users of one application, or of "all". */
export const getClientUsersList = (client_id: Id, application_id: Id) =>
  send(paths.clientUsersList, { client_id, application_id }).then(wholeUsers);

const userFields = [
  "contact_id",
  "first_name",
  "last_name",
  "email",
  "mobile_no",
  "designation",
  "application_details",
  "applications",
  "industries",
  "industry_sets",
  "things",
  "territory_ids",
  "tracking_id",
  "employee_id",
] as const;

export const addClientUser = (user: UserRecord, client_id: Id) =>
  send(paths.addClientUser, { client_id }, { body: pick(user, [...userFields, "documents"]) });

export const editUserDetails = (user: UserRecord, client_id: Id, user_id: Id) =>
  send(paths.editUserDetails, { client_id, user_id }, { body: pick(user, userFields) });

/** Takes these applications from the user. */
export const deleteClientUser = (applications: number[], client_id: Id, user_id: Id) =>
  send(paths.deleteClientUser, { client_id, user_id }, { body: { applications } });

export const updateUserStatus = ({
  application_details,
  is_active,
  ...of
}: {
  client_id: Id;
  user_id: Id;
  application_details: number[];
  is_active: 0 | 1;
}) => send(paths.updateUserStatus, of, { body: { application_details, is_active } });

export const resendUserInvitation = (client_id: Id, user_id: Id, channel: "email" | "mobile") =>
  send(paths.resendUserInvitation, { client_id, user_id }, { body: { channel } });

/** The roles of one application, or of "all", and the rights to choose from. */
export const getRolesList = (client_id: Id, application_id: Id) =>
  send(paths.rolesList, { client_id, application_id }).then(wholeRoles);

const roleFields = ["client_id", "application_id", "name", "description", "access", "acl_version"] as const;
const asInteger = (id: Id) => Number.parseInt(String(id), 10);

export const addRole = (role: RoleRecord, client_id: Id, application_id: Id) =>
  send(
    paths.addRole,
    { client_id, application_id: asInteger(application_id) },
    { body: pick(role, roleFields) },
  );

export const editUserRole = (role: RoleRecord, client_id: Id, application_id: Id, role_id: Id) =>
  send(
    paths.editUserRole,
    { client_id, application_id: asInteger(application_id), role_id },
    { body: pick(role, roleFields) },
  );

export const deleteRole = (client_id: Id, application_id: Id, role_id: Id) =>
  send(paths.deleteRole, { client_id, application_id, role_id });

export const getTerritoriesList = (client_id: Id) =>
  send(paths.territoriesList, { client_id }).then(wholeTerritories);

export const createTerritory = ({ client_id, ...body }: TerritoryRecord & { client_id: Id }) =>
  send(paths.createTerritory, { client_id }, { body });

export const editTerritory = ({
  client_id,
  territory_id,
  ...body
}: TerritoryRecord & { client_id: Id; territory_id: Id }) =>
  send(paths.editTerritory, { client_id, territory_id }, { body });

export const deleteTerritory = (of: { territory_id: Id; client_id: Id }) => send(paths.deleteTerritory, of);
