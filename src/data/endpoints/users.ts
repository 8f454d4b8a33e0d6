import { pick } from "es-toolkit";
import type { ClientApplication, Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/users";
import type { RoleRecord, TerritoryRecord, UserRecord } from "../records";
import { wholeRoles, wholeTerritories, wholeUsers } from "../records/whole-lists";
import { send, unread } from "../requests/send";

/** The users of one application, or of "all". */
export const getClientUsersList = (ids: ClientApplication) =>
  send(paths.clientUsersList, ids).then(unread(wholeUsers));

type ClientUser = Ids<"client_id" | "user_id">;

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

export const addClientUser = (client_id: Id, user: UserRecord) =>
  send(paths.addClientUser, { client_id }, { body: pick(user, [...userFields, "documents"]) });

export const editUserDetails = (ids: ClientUser, user: UserRecord) =>
  send(paths.editUserDetails, ids, { body: pick(user, userFields) });

/** Takes these applications from the user. */
export const deleteClientUser = (ids: ClientUser, body: { applications: number[] }) =>
  send(paths.deleteClientUser, ids, { body });

export const updateUserStatus = (
  ids: ClientUser,
  body: { application_details: number[]; is_active: 0 | 1 },
) => send(paths.updateUserStatus, ids, { body });

export const resendUserInvitation = (ids: ClientUser, body: { channel: "email" | "mobile" }) =>
  send(paths.resendUserInvitation, ids, { body });

/** The roles of one application, or of "all", and the rights to choose from. */
export const getRolesList = (ids: ClientApplication) => send(paths.rolesList, ids).then(unread(wholeRoles));

const roleFields = ["client_id", "application_id", "name", "description", "access", "acl_version"] as const;
type OwnRole = ClientApplication & Ids<"role_id">;
const withWholeNumber = <Own extends ClientApplication>(ids: Own) => ({
  ...ids,
  application_id: Number.parseInt(String(ids.application_id), 10),
});

export const addRole = (ids: ClientApplication, role: RoleRecord) =>
  send(paths.addRole, withWholeNumber(ids), { body: pick(role, roleFields) });

export const editUserRole = (ids: OwnRole, role: RoleRecord) =>
  send(paths.editUserRole, withWholeNumber(ids), { body: pick(role, roleFields) });

export const deleteRole = (ids: OwnRole) => send(paths.deleteRole, ids);

export const getTerritoriesList = (client_id: Id) =>
  send(paths.territoriesList, { client_id }).then(unread(wholeTerritories));

export const createTerritory = (client_id: Id, territory: TerritoryRecord) =>
  send(paths.createTerritory, { client_id }, { body: territory });

type OwnTerritory = Ids<"client_id" | "territory_id">;

export const editTerritory = (ids: OwnTerritory, territory: TerritoryRecord) =>
  send(paths.editTerritory, ids, { body: territory });

export const deleteTerritory = (ids: OwnTerritory) => send(paths.deleteTerritory, ids);
