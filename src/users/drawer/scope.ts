import { ApplicationCode, isTerritoryEnabled, RoleType, type PlanDetails } from "@/data/access";
import { numberNameOf } from "@/data/contacts";
import type { Named, RoleDetail } from "@/data/records";
import { nameIn } from "../choice";
import { offeredApplications, type Directory } from "../directory";
import type { Place, Setting, UsersPageProps } from "../place";
import { hasCustomers, isUserAdmin } from "../rights";

/** Where a user is added or edited, and by whom. */
export interface Scope {
  setting: Setting;
  client_id: number;
  /** The signed-in application. */
  application_id: number;
  directory: Omit<Directory, "users">;
  /** The signed-in user. */
  user_id?: number;
  isAdmin: boolean;
  hasCustomers: boolean;
  hasTerritories: boolean;
  /** "Whatsapp" or "Mobile", in messages. */
  numberName: string;
}

export const scopeOf = (
  page: UsersPageProps,
  place: Place,
  client_id: number,
  directory: Directory,
): Scope => ({
  setting: place.setting,
  client_id,
  application_id: Number(page.application_id),
  directory,
  user_id: Number(page.user_id),
  isAdmin: isUserAdmin(page),
  hasCustomers: hasCustomers(page, place),
  hasTerritories: hasCustomers(page, place) && isTerritoryEnabled(page),
  numberName: numberNameOf(client_id, page.vendor_id, page.client_id),
});

export const roleOf = ({ directory }: Scope, role_id: number | undefined) =>
  directory.roles.find(({ id }) => id === Number(role_id));

/** What a role means for the form. One that the roles lack means nothing. */
export function kindOf(scope: Scope, entry: RoleDetail | undefined) {
  const role = roleOf(scope, entry?.role_id);
  return {
    isAllAccess: role?.access === "*" && !role.is_deletable,
    isAdmin: role?.role_type === RoleType.administrator,
    isTracking: role?.role_type === RoleType.tracking,
    isFuelDelivery: role?.role_type === RoleType.fuelDelivery,
  };
}

export const clientApplication = ({ directory }: Scope, application_id: number) =>
  directory.applications.find(({ id }) => id === application_id);

/** Only the number 0 gives every user every thing. */
export const givesOutThings = (plan: PlanDetails | undefined) => plan?.resorce_alocation !== 0;

/** In customer management a user is given things of each application, but for a partner's platform. */
export function asksForThings(scope: Scope, application_id: number) {
  const application = clientApplication(scope, application_id);
  return (
    application !== undefined &&
    application_id !== ApplicationCode.iotPlatform &&
    givesOutThings(application.plan)
  );
}

/** For staff, those that a user may reach; elsewhere those in which a user may have a role. */
export function applicationOptions({ setting, application_id, directory }: Scope): Named[] {
  if (setting !== "staff") return offeredApplications(directory);
  const isPartner = application_id === ApplicationCode.iotPlatform;
  return directory.allApplications.filter(({ id }) => !isPartner || id !== ApplicationCode.iotPlatform);
}

/** The roles that this user may give in an application. */
export function roleOptions(scope: Scope, application_id: number): Named[] {
  const { setting, directory } = scope;
  const application = clientApplication(scope, application_id);
  const listed = (setting !== "staff" && application?.roles) || directory.roles;
  const ofPage = setting === "staff" ? [] : (directory.plan?.pre_defined_role_type_ids ?? []);
  const ofApplication = application?.plan?.pre_defined_role_type_ids;
  const givesAny = scope.isAdmin || directory.roles.length === 0;
  return listed.filter(({ id }) => {
    const role = roleOf(scope, id);
    if (!role) return givesAny && ofPage.length === 0;
    const type = role.role_type ?? 0;
    const isInPlans =
      (ofPage.length === 0 || ofPage.includes(type)) && (ofApplication?.includes(type) ?? true);
    return isInPlans && (givesAny || setting === "customer" || type !== RoleType.administrator);
  });
}

/** A stored role is named even where it couldn't be given now. */
export function roleOptionsFor(scope: Scope, { application_id, role_id }: RoleDetail): Named[] {
  const options = roleOptions(scope, application_id);
  if (!role_id || nameIn(options, role_id) !== undefined) return options;
  return [...options, { id: Number(role_id), name: roleOf(scope, role_id)?.name ?? `Role ${role_id}` }];
}
