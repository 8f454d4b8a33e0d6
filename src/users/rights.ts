import {
  type AccessKey,
  CustomerSpecificIds,
  inOwnerApplication,
  isAdminOrManager,
  type PlanDetails,
  RoleType,
} from "@/data/access";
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

export const isUserAdmin = (viewer: Viewer) =>
  Number(viewer.logged_in_user_role_type) === RoleType.administrator;

/** An administrator above the client that is shown needs no keys there. */
export function accessToVendorManager(viewer: Viewer, { setting }: Place): boolean {
  const own = Number(viewer.logged_in_user_client_id);
  const shown = Number(viewer.client_id);
  const isOwnersStaff = own === CustomerSpecificIds.platformOwnerClient;
  const isAbove =
    (isOwnersStaff && own !== shown) ||
    (setting === "customer" && (own === shown || isOwnersStaff)) ||
    own === Number(viewer.vendor_id);
  return isUserAdmin(viewer) && isAbove;
}

export type UserAction = "status" | "edit" | "delete";

/** What may be done to users at all. */
export interface UserRights extends Record<UserAction | "add", boolean> {
  isAdmin: boolean;
  application_id: number;
}

export function userRightsOf(viewer: Viewer, place: Place): UserRights {
  const has = (key: AccessKey) => viewer.getViewAccess([key]) || accessToVendorManager(viewer, place);
  return {
    add: has("UserManagement:Add"),
    edit: has("UserManagement:Edit"),
    status: has("UserManagement:Deactivate"),
    delete: has("UserManagement:Delete"),
    isAdmin: isUserAdmin(viewer),
    application_id: Number(viewer.application_id),
  };
}

/** Only an administrator acts on an administrator of the signed-in application. */
export function isActionEnabled(rights: UserRights, action: UserAction, entries: readonly RoleDetail[]) {
  const entry = entries.find(({ application_id }) => application_id === rights.application_id);
  return rights[action] && (rights.isAdmin || Number(entry?.role_type) !== RoleType.administrator);
}

/** Undefined where the action isn't offered at all, false where only the right is missing. */
export function roleRightsOf(viewer: Viewer, client_id: number, application: AppChoice, role?: Role) {
  const isOne = application !== "all";
  const isCustom = isOne && Boolean(role?.is_deletable);
  const definesRoles = inOwnerApplication(viewer) || client_id === CustomerSpecificIds.pellmoraVendor;
  return {
    add: isOne && definesRoles && viewer.getViewAccess(["RoleManagement:Add"]),
    edit: isCustom ? viewer.getViewAccess(["RoleManagement:Edit"]) : undefined,
    delete: isCustom ? viewer.getViewAccess(["RoleManagement:Delete"]) : undefined,
  };
}

export const isTerritoryEnabled = (viewer: Viewer, place: Place) =>
  place.isOwner || viewer.enabled_features.includes("UserManagement:Territory");

/** The users at this place look after customers, and so have customers and territories. */
export const hasCustomers = (viewer: Viewer, { setting, isOwner }: Place) =>
  setting === "staff" || (setting === "customer" && isOwner && viewer.isTerVendor === 1);

export function validateTerritoryAccess(viewer: Viewer, place: Place): boolean {
  if (!isTerritoryEnabled(viewer, place)) return false;
  if (place.setting === "customer") return hasCustomers(viewer, place);
  return isAdminOrManager(viewer);
}

/** A plan without the role types whose features the client lacks. */
export function getModifiedPlanRoleIds(
  plan: PlanDetails,
  features: readonly AccessKey[],
  hasFuelDelivery: boolean,
): PlanDetails {
  const isWithheld = (type: number) =>
    type === RoleType.fuelDelivery
      ? !hasFuelDelivery && !features.includes("FuelManagement:FuelManagement")
      : type === RoleType.tracking && !features.includes("UserManagement:Tracking");
  const types = plan.pre_defined_role_type_ids;
  return types ? { ...plan, pre_defined_role_type_ids: types.filter((type) => !isWithheld(type)) } : plan;
}
