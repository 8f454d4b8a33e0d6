/*
 * Describes the requests for a client's users, their roles and the client's territories. Users and
 * roles go through the `users` service, territories through `platform`.
 */
import { platform, users, type Reply, type ReplyState } from "../requests/endpoint";
import type { AccessCatalogue, Role, Territory, UserDetail } from "../records";

/**
 * Changes to users need just this start, while the list of users and all paths for roles also need
 * the application.
 */
const client = "/clients/{client_id}" as const;
const application = `${client}/applications/{application_id}` as const;

/** The application may be "all", also for the roles. */
export const clientUsersList = users
  .get(`${application}/users/list`)
  .replies<Reply<{ user_details: UserDetail[] }>>();
/**
 * Adding ends in "new" for users and roles, but in "add" for territories.
 */
export const addClientUser = users.post(`${client}/users/new`).replies<ReplyState>();
export const editUserDetails = users.post(`${client}/users/{user_id}/edit`).replies<ReplyState>();
export const deleteClientUser = users.post(`${client}/users/{user_id}/delete`).replies<ReplyState>();
export const updateUserStatus = users.post(`${client}/users/{user_id}/status`).replies<ReplyState>();
export const resendUserInvitation = users
  .message(`${client}/users/{user_id}/invitation`)
  .replies<ReplyState>();

/**
 * One reply brings the roles and the catalogue of access rights, so the two need no separate
 * requests.
 */
export const rolesList = users
  .get(`${application}/users/roles/list`)
  .replies<Reply<{ roles_list: Role[]; access_list: AccessCatalogue }>>();
export const addRole = users.post(`${application}/users/roles/new`).replies<ReplyState>();
export const editUserRole = users.post(`${application}/users/roles/{role_id}/edit`).replies<ReplyState>();
export const deleteRole = users.post(`${application}/users/roles/{role_id}/delete`).replies<ReplyState>();

export const territoriesList = platform
  .get(`${client}/territories/list`)
  .replies<Reply<{ data: Territory[] }>>();
export const createTerritory = platform.post(`${client}/territories/add`).replies<ReplyState>();
/**
 * Territories belong to the client, so no application is needed.
 */
export const editTerritory = platform.post(`${client}/territories/{territory_id}/edit`).replies<ReplyState>();
export const deleteTerritory = platform
  .post(`${client}/territories/{territory_id}/delete`)
  .replies<ReplyState>();
