import { isNil, isNotNil, pickBy } from "es-toolkit";
import { dropNulls, listOf } from "../lenient";
import type { UserAccess } from "./access";
import type { CustomerInfo } from "./customers";
import type { MissionsReply } from "./events";
import type { UserDetail } from "./users";

/*
 * Lists that people look at or choose from, made to fit their types as they arrive. That happens in
 * place, since a fresh reply belongs to nobody yet. Records that go back to the platform after an
 * edit stay as they came, and so do readings, whose null says that nothing was measured.
 */

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null;

/** What our types call absent the platform may send as null: that goes, at any depth. */
export function withoutNulls<Value>(value: Value): Value {
  if (Array.isArray(value)) {
    const kept = value.filter(isNotNil);
    if (kept.length < value.length) value.splice(0, value.length, ...kept);
    value.forEach(withoutNulls);
  } else if (isRecord(value)) {
    for (const name in value) {
      if (value[name] === null) delete value[name];
      else withoutNulls(value[name]);
    }
  }
  return value;
}

/** What the entries of a list hold in any case. */
interface Needs {
  /** The field that tells them apart: an entry without it is left out. */
  id?: string;
  /** The field that people know them by; an entry without it is called by its kind and id. */
  name?: readonly [field: string, kind: string];
  /** Lists in them. Missing ones are empty. */
  lists?: Lists;
}
/** By their field, or the way to it: "features.feature_groups". */
type Lists = Record<string, Needs>;

function wholeEntries(list: unknown, { id, name, lists = {} }: Needs): unknown[] {
  if (!Array.isArray(list)) return [];
  return list.filter((entry: unknown) => {
    if (!isRecord(entry)) return !id;
    if (id && isNil(entry[id])) return false;
    if (name) entry[name[0]] ||= id ? `${name[1]} ${String(entry[id])}` : name[1];
    mendLists(entry, lists, true);
    return true;
  });
}

function mendLists(record: unknown, lists: Lists, addsMissing: boolean) {
  for (const [path, needs] of Object.entries(lists)) {
    const way = path.split(".");
    const field = way.pop()!;
    const holder = way.reduce((place, step) => (isRecord(place) ? place[step] : undefined), record);
    if (isRecord(holder) && (addsMissing || field in holder))
      holder[field] = wholeEntries(holder[field], needs);
  }
}

/** A reply that lacks a list goes on lacking it: a refusal must not pass for an empty list. */
const withLists =
  (lists: Lists) =>
  <Reply>(reply: Reply): Reply => {
    mendLists(withoutNulls(reply), lists, false);
    return reply;
  };

const named = (kind: string, lists?: Lists): Needs => ({ id: "id", name: ["name", kind], lists });

export const wholeCustomers = withLists({
  customers: named("Customer"),
  applications: named("Application"),
  customer_groups: named("Group"),
  vendors: named("Partner"),
});

/** An application without plans stays without them: then those that are built in count. */
export const wholeApplications = withLists({
  applications: named("Application", {
    "features.feature_groups": {
      name: ["group_name", "Others"],
      lists: { feature_list: { id: "feature_key", name: ["feature_name", "Feature"] } },
    },
  }),
  templates: named("Pages"),
});

export const wholeThingTypes = withLists({
  things_categories: named("Type"),
  applications: named("Application", { categories: {} }),
});

/** What users may do goes back as it came when somebody edits them, so only their own fields are looked at. */
export function wholeUsers<Answer extends { user_details?: UserDetail[] }>(reply: Answer): Answer {
  if (reply?.user_details === undefined) return reply;
  const users = listOf(reply.user_details).filter(({ contact_id }) => isNotNil(contact_id));
  return { ...reply, user_details: users.map((user) => pickBy(user, isNotNil) as unknown as UserDetail) };
}

/** The preferences stay as they came: a save puts its change over what is stored. */
export function wholeAccess({ user_preferences, ...access }: UserAccess): UserAccess {
  return { ...withoutNulls(access), ...(user_preferences && { user_preferences }) };
}

const listsOfCustomer = ["application_details", "contact_details", "fuel_delivery"] as const;

/** The rest of a customer's record stays as it came: an edit starts from it. */
export function wholeCustomerInfo(info: CustomerInfo): CustomerInfo {
  for (const name of listsOfCustomer) if (info?.[name] === null) delete info[name];
  for (const application of listOf(info?.application_details)) {
    // A save keeps applications by their ids, which the platform may also send as texts.
    application.application_id = Number(application.application_id);
    if (application.application_name === null) delete application.application_name;
    for (const id in application.applications) application.applications[id] ??= {};
  }
  return info;
}

export const wholeTerritories = withLists({ data: named("Territory") });
export const wholeFirmwares = withLists({ device_types: named("Type") });
export const wholeRoles = withLists({
  roles_list: named("Role"),
  "access_list.access_groups": {
    name: ["group_name", "Others"],
    lists: { access_list: { id: "key", name: ["name", "Right"] } },
  },
});

/** The trips themselves are many, and hold what was measured. */
export function wholeTrips(reply: MissionsReply): MissionsReply {
  if (reply?.response) dropNulls(reply.response);
  mendLists(reply, { "response.tag_options": { id: "tag_id", name: ["tag_name", "Tag"] } }, false);
  return reply;
}

export const wholePlatformDashboard = withLists({
  things_array: named("Thing"),
  apps_array: named("Application"),
  thing_type_array: named("Type"),
  device_type_array: named("Type"),
  client_array: named("Customer"),
  vendor_array: named("Partner"),
});

export const wholeStockItems = withLists({ data: named("Item") });
export const wholeOrders = withLists({ "data.orders": { id: "order_id" } });
