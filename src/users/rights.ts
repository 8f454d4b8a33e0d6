import {
  type AccessKey,
  CustomerSpecificIds,
  isAdminOrManager,
  isTerritoryEnabled,
  type PlanDetails,
  RoleType,
  viewerOf,
} from "@/data/access";
import { listOf } from "@/data/lenient";
import type { Role, RoleDetail } from "@/data/records";
import type { AppChoice, Place, UsersPageProps } from "./place";

/** The signed-in user. */
export type Viewer = Pick<
  UsersPageProps,
  | "client_id"
  | "application_id"
  | "vendor_id"
  | "logged_in_user_client_id"
  | "logged_in_user_role_type"
  | "enabled_features"
  | "getViewAccess"
  | "isTerVendor"
>;

export const isUserAdmin = (user: Viewer) => Number(user.logged_in_user_role_type) === RoleType.administrator;

/** An administrator above the client that is shown needs no keys there. */
export function accessToVendorManager(user: Viewer, { setting }: Place): boolean {
  const { isStaff, isAtHome } = viewerOf(user);
  const isAbove =
    (isStaff && !isAtHome) ||
    (setting === "customer" && (isAtHome || isStaff)) ||
    Number(user.logged_in_user_client_id) === Number(user.vendor_id);
  return isUserAdmin(user) && isAbove;
}

export type UserAction = "status" | "edit" | "delete";

/** What may be done to users at all. */
export interface UserRights extends Record<UserAction | "add", boolean> {
  isAdmin: boolean;
  application_id: number;
}

export function userRightsOf(user: Viewer, place: Place): UserRights {
  const has = (key: AccessKey) => user.getViewAccess([key]) || accessToVendorManager(user, place);
  return {
    add: has("UserManagement:Add"),
    edit: has("UserManagement:Edit"),
    status: has("UserManagement:Deactivate"),
    delete: has("UserManagement:Delete"),
    isAdmin: isUserAdmin(user),
    application_id: Number(user.application_id),
  };
}

/** Only an administrator acts on an administrator of the signed-in application. */
export function isActionEnabled(rights: UserRights, action: UserAction, entries: readonly RoleDetail[]) {
  const entry = entries.find(({ application_id }) => application_id === rights.application_id);
  return rights[action] && (rights.isAdmin || Number(entry?.role_type) !== RoleType.administrator);
}

/** Undefined where the action isn't offered at all, false where only the right is missing. */
export function roleRightsOf(user: Viewer, client_id: number, application: AppChoice, role?: Role) {
  const isOne = application !== "all";
  const isCustom = isOne && Boolean(role?.is_deletable);
  const definesRoles = viewerOf(user).side === "owner" || client_id === CustomerSpecificIds.pellmoraVendor;
  return {
    add: isOne && definesRoles && user.getViewAccess(["RoleManagement:Add"]),
    edit: isCustom ? user.getViewAccess(["RoleManagement:Edit"]) : undefined,
    delete: isCustom ? user.getViewAccess(["RoleManagement:Delete"]) : undefined,
  };
}

/** The users at this place look after customers, and so have customers and territories. */
export const hasCustomers = (user: Viewer, { setting }: Place) =>
  setting === "staff" ||
  (setting === "customer" && viewerOf(user).side === "owner" && user.isTerVendor === 1);

export function validateTerritoryAccess(user: Viewer, place: Place): boolean {
  if (!isTerritoryEnabled(user)) return false;
  if (place.setting === "customer") return hasCustomers(user, place);
  return isAdminOrManager(user);
}

/** A plan without the role types whose features the client lacks. */
export function getModifiedPlanRoleIds(
  plan: PlanDetails,
  features: readonly AccessKey[] | undefined,
  hasFuelDelivery: boolean,
): PlanDetails {
  const has = (feature: AccessKey) => listOf(features).includes(feature);
  const isWithheld = (type: number) =>
    type === RoleType.fuelDelivery
      ? !hasFuelDelivery && !has("FuelManagement:FuelManagement")
      : type === RoleType.tracking && !has("UserManagement:Tracking");
  const types = plan.pre_defined_role_type_ids;
  return types ? { ...plan, pre_defined_role_type_ids: types.filter((type) => !isWithheld(type)) } : plan;
}
