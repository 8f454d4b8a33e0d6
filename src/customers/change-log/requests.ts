import { viewerOf } from "@/data/access";
import { type ChangeLogScope, getChangeLogs, getClientCustomersList } from "@/data/endpoints/customers";
import { getClientUsersList } from "@/data/endpoints/users";
import { listOf } from "@/data/lenient";
import { type Application, fullNameOf } from "@/data/records";
import { type Failure, failureOf, replyOf } from "@/data/requests/outcome";
import type { TimeRange } from "@/data/time";
import { ALL, type TagConfig, type TagSelection } from "@/kit/filters/tag-filter";
import { groupColours } from "./activities";

/** Whose changes are shown. */
export interface Scope {
  client_id: number;
  application_id: number;
  /** Inside a customer's details: only that customer's. */
  is_customer_details?: boolean;
  customer_id?: number;
  all_app_list?: readonly Application[];
}

export interface Choice {
  range: TimeRange;
  page: number;
  size: number;
  filter: TagSelection;
}

function subjectOf(scope: Scope): { platform: boolean; message_key: ChangeLogScope } {
  if (scope.is_customer_details) return { platform: false, message_key: "display_message_customers" };
  return viewerOf(scope).side !== "customer"
    ? { platform: true, message_key: "display_message_kelvrax" }
    : { platform: false, message_key: "display_message_application" };
}

/** Without a choice, the recent ones. */
export function loadChanges(scope: Scope, choice?: Choice) {
  const owner = scope.is_customer_details ? scope.customer_id! : scope.client_id;
  if (!choice) return replyOf(getChangeLogs(owner, subjectOf(scope)));
  const { range, page, size, filter } = choice;
  const chosen = (type: string) => (filter[type]?.includes(ALL) ? undefined : filter[type]?.map(String));
  return replyOf(
    getChangeLogs(owner, {
      ...subjectOf(scope),
      from_time: range[0],
      upto_time: range[1],
      page_no: page,
      results_per_page: size,
      user_id: chosen("user"),
      application_id: chosen("application"),
      entity: chosen("entity"),
    }),
  );
}

async function usersOf(client_id: number, application_id: number | "all") {
  const { user_details } = await replyOf(getClientUsersList({ client_id, application_id }));
  return listOf(user_details).map((user) => ({
    id: user.contact_id!,
    name: fullNameOf(user),
  }));
}

const entities = [
  { id: "user", name: "User", color: groupColours.customerUser },
  { id: "device", name: "Device", color: groupColours.device },
  { id: "thing", name: "Thing", color: groupColours.thing },
];

/** A list that could not be loaded leaves its category without choices. */
export async function loadFilterConfig(scope: Scope): Promise<{ config: TagConfig; failure?: Failure }> {
  const { client_id, application_id, is_customer_details, customer_id, all_app_list } = scope;
  const isManaging = is_customer_details || viewerOf(scope).side !== "customer";
  let failure: Failure | undefined;
  const orNone = <Entry>(list: Promise<Entry[]>) =>
    list.catch((error: unknown) => {
      failure ??= failureOf(error);
      return [];
    });
  const applicationsOf = async () =>
    listOf(
      is_customer_details ? all_app_list : (await replyOf(getClientCustomersList(client_id))).applications,
    );
  const [vendorUsers, customerUsers, applications] = await Promise.all([
    orNone(usersOf(client_id, isManaging ? "all" : application_id)),
    is_customer_details && orNone(usersOf(customer_id!, "all")),
    isManaging && orNone(applicationsOf()),
  ]);
  const config: TagConfig = {
    "Vendor User": { key: "vendor_user", type: "user", color: groupColours.user, select_arr: vendorUsers },
    ...(customerUsers && {
      "Customer User": {
        key: "customer_user",
        type: "user",
        color: groupColours.customerUser,
        select_arr: customerUsers,
      },
    }),
    ...(applications && {
      "Application Type": {
        key: "application",
        type: "application",
        color: groupColours.application,
        select_arr: applications,
      },
    }),
    "Entity Type": { key: "entity", type: "entity", select_arr: entities },
  };
  return { config, failure };
}
