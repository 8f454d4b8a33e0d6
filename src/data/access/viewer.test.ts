import { expect, test } from "vitest";
import { viewerOf } from "./viewer";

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
