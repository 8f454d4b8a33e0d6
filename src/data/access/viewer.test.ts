import { expect, test } from "vitest";
import { isAdminOrManager, isTerritoryEnabled, viewerOf } from "./viewer";

test.each([
  ["the owner's people", [12, 1, 1], "owner", true, true],
  ["the same, out of the storage", ["12", "1", "1"], "owner", true, true],
  ["the same at a partner", [17, 55, 1], "partner", true, false],
  ["a partner", [17, 55, 55], "partner", false, true],
  ["a partner at a customer", [16, 7, 55], "customer", false, false],
  ["a customer", [16, 7, 7], "customer", false, true],
  ["nobody known", [], "customer", false, false],
  ["nobody known to the platform", [null, null, null], "customer", false, false],
])("%s", (_, [application_id, client_id, logged_in_user_client_id], side, isStaff, isAtHome) => {
  expect(viewerOf({ application_id, client_id, logged_in_user_client_id })).toEqual({
    side,
    isStaff,
    isAtHome,
  });
});

test("territories are the owner's, and those partners' who have the feature", () => {
  const has = (application_id: number, ...enabled_features: "UserManagement:Territory"[]) =>
    isTerritoryEnabled({ application_id, enabled_features });
  expect([has(12), has(17), has(17, "UserManagement:Territory")]).toEqual([true, false, true]);
});

test("administrators and managers are told from all other roles", () => {
  const roles = [1, "2", 6, 7, undefined];
  expect(roles.map((role) => isAdminOrManager({ logged_in_user_role_type: role }))).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
});
