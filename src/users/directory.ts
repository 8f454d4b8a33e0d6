import { isEmptyObject, uniqBy } from "es-toolkit";
import { ApplicationCode, CustomerSpecificIds, type PlanDetails } from "@/data/access";
import { getClientCustomersList, getCustomerInfo } from "@/data/endpoints/customers";
import { getClientThingsList } from "@/data/endpoints/things";
import { getClientUsersList, getRolesList, getTerritoriesList } from "@/data/endpoints/users";
import type { CustomerApplication, Named, Role, Territory, UserDetail } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import type { Place, UsersPageProps } from "./place";
import { getModifiedPlanRoleIds, hasCustomers } from "./rights";

export interface ClientApplication extends Named {
  /** Its roles; absent where the platform doesn't say. */
  roles?: Named[];
  plan?: PlanDetails;
  /** Of a partner's platform: the applications that the partner sells. */
  resold: number[];
}

/** The users of a client, and all that is needed to name what they have. */
export interface Directory {
  users: UserDetail[];
  roles: Role[];
  /** The client's own. */
  applications: ClientApplication[];
  /** Those that the platform has, where it says so; else the client's own. */
  allApplications: Named[];
  customers: Named[];
  /** The signed-in plan. */
  plan?: PlanDetails;
  /** A customer's own clock. */
  clock?: { zone: string; is12Hours: boolean };
}

const named = ({ id, name }: Named): Named => ({ id: Number(id), name });

function applicationOf(entry: CustomerApplication, all: Named[], hasFuel: boolean): ClientApplication {
  const { application_id: id, plan_details, features_list } = entry;
  const hasPlan = plan_details && !isEmptyObject(plan_details);
  return {
    id,
    name: entry.application_name ?? all.find((one) => one.id === id)?.name ?? `Application ${id}`,
    roles: entry.role_details?.map(({ role_id, role_name }) => ({ id: role_id, name: role_name })),
    plan: hasPlan ? getModifiedPlanRoleIds(plan_details, features_list, hasFuel) : undefined,
    resold: Object.keys(entry.applications ?? {}).map(Number),
  };
}

/** A customer's users may have a role in each of its applications, whichever is shown. */
const applicationAsked = (page: UsersPageProps, place: Place) =>
  place.setting === "customer" ? "all" : page.application_id;

export async function loadUsers(
  page: UsersPageProps,
  place: Place,
  client_id: number,
): Promise<UserDetail[]> {
  const { user_details = [] } = await replyOf(
    getClientUsersList({ client_id, application_id: applicationAsked(page, place) }),
  );
  return user_details;
}

export async function loadDirectory(
  page: UsersPageProps,
  place: Place,
  client_id: number,
): Promise<Directory> {
  const [users, { roles_list = [] }, info, served] = await Promise.all([
    loadUsers(page, place, client_id),
    replyOf(getRolesList({ client_id, application_id: applicationAsked(page, place) })),
    replyOf(getCustomerInfo(client_id)),
    hasCustomers(page, place) ? replyOf(getClientCustomersList(client_id)) : undefined,
  ]);
  const hasFuel = Boolean(info.fuel_delivery?.length);
  const all = served?.applications?.map(named) ?? [];
  const applications = uniqBy(info.application_details ?? [], (entry) => entry.application_id).map((entry) =>
    applicationOf({ features_list: page.enabled_features, ...entry }, all, hasFuel),
  );
  const { client_time_zone: zone, client_time_format } = info;
  return {
    users,
    roles: roles_list,
    applications,
    allApplications: all.length > 0 ? all : applications.map(named),
    customers: (served?.customers ?? [])
      .filter(({ id }) => id !== CustomerSpecificIds.platformOwnerClient)
      .map(named),
    plan:
      page.plan_description && getModifiedPlanRoleIds(page.plan_description, page.enabled_features, hasFuel),
    clock:
      place.setting === "customer" && zone ? { zone, is12Hours: client_time_format === "12_hr" } : undefined,
  };
}

/** Those in which a customer's users can be given a role. */
export const offeredApplications = ({ applications }: Pick<Directory, "applications">) =>
  applications.filter(({ id }) => id !== ApplicationCode.platformOwner);

export async function loadThings(client_id: number, application_id: number): Promise<Named[]> {
  const { things = [] } = await replyOf(getClientThingsList({ client_id, application_id }, { lite: true }));
  return things.map(named);
}

export const loadTerritories = async (client_id: number): Promise<Territory[]> =>
  (await replyOf(getTerritoriesList(client_id))).data ?? [];
