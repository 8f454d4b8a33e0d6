/*
 * Exercises the administration of users, roles and territories by calling endpoints as different
 * accounts, and checks both the answers and what they change. Changes made by one call stay for
 * later ones, so the order of calls matters. The test that narrows the manager's role comes after
 * the rows that act as that manager.
 */
import { expect, test } from "vitest";
import * as paths from "@/data/paths/users";
import type { Endpoint } from "@/data/requests/endpoint";
import { accessRecordOf } from "../access";
import { visibleAssets } from "../areas/visible";
import { account, answerTo } from "../call-as";
import { accountOfToken, tokenFor } from "../sessions";
import { userOf } from "../users";
import { BRANCH_MANAGER } from "./roles";

/**
 * The ids given override application 17, the default. Just the status of the answer comes back: a
 * word, or a number such as 403.
 */
const call = (login: string, operation: Endpoint, ids: object, body = {}) =>
  (answerTo(account(login), operation, { application_id: 17, ...ids }, body) as { status: unknown }).status;

const person = (login: string, application_id: number, role_id: number) => ({
  first_name: "New Person",
  email: `${login}@demo.kelvra.example`,
  application_details: [{ application_id, role_id }],
});

test("an added user sees the chosen things, and loses the session when deactivated", () => {
  expect(call("generators", paths.addClientUser, {}, { ...person("nina", 16, 2), things: [30010002] })).toBe(
    "success",
  );
  const nina = account("nina");
  // The token has to be issued before the deactivation, otherwise its loss could not be seen.
  const token = tokenFor(nina, "auth");
  expect(visibleAssets(nina, 3001)?.map(({ id }) => id)).toEqual([30010002]);
  expect(accountOfToken(token)).toBe(nina);
  call(
    "generators",
    paths.updateUserStatus,
    { user_id: nina.id },
    { application_details: [16], is_active: 0 },
  );
  expect(accountOfToken(token)).toBeUndefined();
});

test("a client's edit leaves the other applications, a partner's replaces them", () => {
  // The seeds give this user, place 8 of the crew, a second membership in application 1. The
  // client's edit has to come first: the partner's removes that membership, and nothing would be
  // left to show.
  const user_id = 3008008;
  const applications = () => userOf(user_id)!.memberships.map(({ application_id }) => application_id);
  call("generic", paths.editUserDetails, { user_id }, person("two", 16, 3));
  expect(applications()).toEqual([16, 1]);
  call("partner", paths.editUserDetails, { client_id: 3008, user_id }, person("two", 16, 3));
  expect(applications()).toEqual([16]);
});

// Rows expect 403 where the person may not do it at all, and "failure" where the request clashes
// with existing data, such as a taken address.
test.each([
  ["a taken address", "partner", paths.addClientUser, {}, person("owner", 17, 2), "failure"],
  ["adding without the right", "guest", paths.addClientUser, {}, person("a", 17, 2), 403],
  ["adding at a stranger's", "plain", paths.addClientUser, { client_id: 3001 }, person("a", 16, 2), 403],
  ["a manager makes an administrator", "manager", paths.addClientUser, {}, person("a", 17, 1), 403],
  ["a manager edits one", "manager", paths.editUserDetails, { user_id: 502 }, person("partner", 17, 2), 403],
  [
    "another client's user",
    "generators",
    paths.deleteClientUser,
    { user_id: 502 },
    { applications: [17] },
    403,
  ],
  ["a role in use", "partner", paths.deleteRole, { role_id: BRANCH_MANAGER }, {}, "failure"],
  ["a predefined role", "partner", paths.editUserRole, { role_id: 1 }, { name: "X" }, 403],
  [
    "a ring of territories",
    "partner",
    paths.editTerritory,
    { territory_id: 2 },
    { name: "W", parent_id: 4 },
    "failure",
  ],
  ["an unseen territory", "manager", paths.deleteTerritory, { territory_id: 5 }, {}, 403],
])("%s is refused", (_name, login, endpoint, ids, body, status) => {
  expect(call(login, endpoint, ids, body)).toBe(status);
});

test("a changed role is what its user gets next", () => {
  call("partner", paths.editUserRole, { role_id: BRANCH_MANAGER }, { name: "Branch", access: ["View:View"] });
  expect(accessRecordOf(account("manager"), 1100).access_list).toEqual(["View:View"]);
});
