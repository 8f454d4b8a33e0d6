import { expect, test } from "vitest";
import type { AccessKey } from "@/data/access";
import { entry } from "./fixtures";
import { pathOf, placeOf, territoryPathOf } from "./place";
import {
  getModifiedPlanRoleIds,
  isActionEnabled,
  roleRightsOf,
  userRightsOf,
  validateTerritoryAccess,
  type Viewer,
} from "./rights";

const viewer = (role: number, keys: AccessKey[] = [], more: Partial<Viewer> = {}): Viewer => ({
  client_id: 55,
  application_id: 17,
  vendor_id: 1,
  logged_in_user_client_id: 55,
  logged_in_user_role_type: role,
  enabled_features: ["UserManagement:Territory"],
  getViewAccess: (asked = []) => asked.some((key) => keys.includes(key)),
  ...more,
});

const own = "/iot-platform/user-management/users/view";
const atCustomer = "/iot-platform/customer-management/9/applications/all/users/view";
const inApplication = "/user-management/users/view";
/** Somebody of partner 77 looks at the users of customer 55, in its own application. */
const ofPartner = (role: number) =>
  viewer(role, [], { application_id: 16, vendor_id: 77, logged_in_user_client_id: 77 });

test.each([
  own,
  atCustomer,
  "/user-management/users/4/edit",
  "/dg-monitoring/user-management/roles/add",
  "/kelvra-x/customer-management/9/applications/16/roles/3/edit",
])("%s is read and written alike", (path) => {
  const place = placeOf(path);
  expect(pathOf(place, place.application, place.opened)).toBe(path);
});

test("the territories are those of the client whose users are shown", () => {
  expect([own, atCustomer].map((path) => territoryPathOf(placeOf(path)))).toEqual([
    "/iot-platform/user-management/territory/view",
    "/iot-platform/customer-management/9/territory/view",
  ]);
});

const editor = viewer(2, ["UserManagement:Edit"]);
const ofOwner = viewer(1, [], { logged_in_user_client_id: 1 });

test.each([
  ["a manager with the right edits a manager", editor, own, entry(17, 2), true],
  ["a manager with the right edits no administrator", editor, own, entry(17, 1), false],
  ["a manager with the right edits a customer's administrator", editor, atCustomer, entry(16, 1), true],
  ["who may only delete edits nobody", viewer(2, ["UserManagement:Delete"]), own, entry(17, 2), false],
  ["an administrator needs the right for his own colleagues", viewer(1), own, entry(17, 2), false],
  ["an administrator needs no right for a customer's users", viewer(1), atCustomer, entry(16, 1), true],
  ["a manager needs the right for a customer's users", viewer(2), atCustomer, entry(16, 2), false],
  ["the owner's administrator needs no right for a partner's staff", ofOwner, own, entry(17, 1), true],
  ["a partner's administrator needs no right at a customer", ofPartner(1), inApplication, entry(16, 1), true],
  ["a partner's manager needs the right at a customer", ofPartner(2), inApplication, entry(16, 2), false],
])("%s", (_name, who, path, target, isAllowed) => {
  expect(isActionEnabled(userRightsOf(who, placeOf(path)), "edit", [target])).toBe(isAllowed);
});

test.each<[AccessKey, string]>([
  ["UserManagement:Add", "add"],
  ["UserManagement:Edit", "edit"],
  ["UserManagement:Deactivate", "status"],
  ["UserManagement:Delete", "delete"],
])("%s gives the right to %s, and no other", (key, right) => {
  const rights = userRightsOf(viewer(2, [key]), placeOf(own));
  expect(Object.entries(rights).flatMap(([name, has]) => (has === true ? name : []))).toEqual([right]);
});

test.each([
  [viewer(2), own, true],
  [viewer(3), own, false],
  [viewer(1, [], { enabled_features: [] }), own, false],
  [viewer(1, [], { isTerVendor: 1 }), atCustomer, false],
  [
    viewer(3, [], { isTerVendor: 1, application_id: 12 }),
    atCustomer.replace("iot-platform", "kelvra-x"),
    true,
  ],
])("territories, case %#", (who, path, isAllowed) => {
  expect(validateTerritoryAccess(who, placeOf(path))).toBe(isAllowed);
});

test("only custom roles of one application are changed, and few clients add any", () => {
  const who = viewer(1, ["RoleManagement:Add", "RoleManagement:Edit"]);
  const custom = { id: 9, name: "Own", is_deletable: 1 };
  expect(roleRightsOf(who, 55, 17, custom)).toEqual({ add: false, edit: true, delete: false });
  expect(roleRightsOf(who, 1819, 17, { ...custom, is_deletable: 0 })).toEqual({ add: true });
  expect(roleRightsOf(who, 1819, "all", custom)).toEqual({ add: false });
});

test("a plan is narrowed in a copy", () => {
  const plan = { pre_defined_role_type_ids: [1, 2, 5, 6] };
  expect(getModifiedPlanRoleIds(plan, null as never, false).pre_defined_role_type_ids).toEqual([1, 2]);
  expect(getModifiedPlanRoleIds(plan, ["UserManagement:Tracking"], true)).toEqual(plan);
});
