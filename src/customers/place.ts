import { readQuery } from "@/data/page-paths";

export type Tab =
  | "overview"
  | "applications"
  | "users"
  | "alerts"
  | "things"
  | "devices"
  | "changeLog"
  | "invoices";

/** What stands in a customer's drawer, and under which tab. The settings have the drawer to themselves. */
export const tabOfBody = {
  overview: "overview",
  detailsEdit: "overview",
  applications: "applications",
  settings: "applications",
  users: "users",
  alerts: "alerts",
  things: "things",
  thingAdd: "things",
  thingQuickAdd: "things",
  thingConfigure: "things",
  assets: "things",
  assetAdd: "things",
  assetConfigure: "things",
  devices: "devices",
  deviceConfiguration: "devices",
  deviceCalibration: "devices",
  deviceCommand: "devices",
  deviceCommunication: "devices",
  deviceHealth: "devices",
  changeLog: "changeLog",
  invoices: "invoices",
} as const satisfies Record<string, Tab>;

export type Body = keyof typeof tabOfBody;

export interface CustomerPlace {
  kind: "customer";
  id: number;
  body: Body;
  /** Of "detailsEdit". */
  section?: "all" | "other";
  /** Of "settings": the application to begin with. */
  application_id?: number;
}

/** What an address of customer management opens. */
export type Place =
  | { kind: "list" }
  | { kind: "add"; isQuick: boolean }
  | { kind: "group"; id: number }
  | CustomerPlace
  /** Only leads on: to the list, or to a tab of a customer. */
  | { kind: "detour"; to?: { id: number; tab: Tab } };

/** Below a customer's own path; "*" stands for any one segment, "**" for the rest. The first match wins. */
const bodies: [pattern: string, body: Body][] = [
  ["details/view", "overview"],
  ["details/*/edit", "detailsEdit"],
  ["applications/view", "applications"],
  ["applications/edit", "settings"],
  ["applications/*/users/**", "users"],
  ["applications/*/roles/**", "users"],
  ["applications/*/user-groups/**", "users"],
  ["alerts", "alerts"],
  ["alerts-management", "alerts"],
  ["applications/*/things/list", "things"],
  ["applications/*/things/add", "thingAdd"],
  ["applications/*/things/quick-add", "thingQuickAdd"],
  ["applications/*/things/*/configuration/*", "thingConfigure"],
  ["things/*/devices/*/debug", "things"],
  ["applications/*/rental-assets/list", "assets"],
  ["applications/*/rental-assets/add", "assetAdd"],
  ["applications/*/rental-assets/*/configuration/*", "assetConfigure"],
  ["rental-assets/*/devices/*/debug", "assets"],
  ["applications/*/devices/list", "devices"],
  ["applications/*/devices/*/debug", "devices"],
  ["applications/*/devices/*/configuration", "deviceConfiguration"],
  ["applications/*/devices/*/calibration/**", "deviceCalibration"],
  ["applications/*/devices/*/custom-command", "deviceCommand"],
  ["applications/*/devices/*/communication", "deviceCommunication"],
  ["applications/*/devices/*/health", "deviceHealth"],
  ["change-logs", "changeLog"],
  ["billing-management", "invoices"],
];

function fits(pattern: string, segments: readonly string[]) {
  const parts = pattern.split("/");
  const isOpen = parts[parts.length - 1] === "**";
  if (isOpen) parts.pop();
  const isAsLong = isOpen ? segments.length >= parts.length : segments.length === parts.length;
  return isAsLong && parts.every((part, index) => part === "*" || part === segments[index]);
}

const shortTabs = ["applications", "users", "things", "devices"] as const;
const idOf = (segment = "") => (/^\d+$/.test(segment) ? Number(segment) : undefined);

export function placeOf({ pathname, search }: { pathname: string; search: string }): Place {
  const [, home, first, ...rest] = pathname.split("/").filter(Boolean);
  if (home !== "customer-management") return { kind: "detour" };
  if (!first) return { kind: "list" };
  const query = readQuery(search);
  if (first === "contacts" && rest[0] === "new")
    return { kind: "add", isQuick: query["quick_add"] === "true" };
  // No service adds or edits a group.
  const group = first === "customer-group" && fits("*/details/view", rest) ? idOf(rest[0]) : undefined;
  if (group !== undefined) return { kind: "group", id: group };
  const id = idOf(first);
  if (id === undefined) return { kind: "detour" };
  const body = bodies.find(([pattern]) => fits(pattern, rest))?.[1];
  if (!body)
    return { kind: "detour", to: { id, tab: shortTabs.find((tab) => tab === rest[0]) ?? "overview" } };
  if (body === "detailsEdit")
    return { kind: "customer", id, body, section: rest[1] === "other" ? "other" : "all" };
  if (body === "settings")
    return { kind: "customer", id, body, application_id: idOf(query["current_edit_id"]) };
  return { kind: "customer", id, body };
}

/** Things and devices stand below one of the customer's applications. */
export function tabPath(root: string, id: number, tab: Tab, application_id = 0) {
  const suffix = {
    overview: "details/view",
    applications: "applications/view",
    users: "applications/all/users/view",
    alerts: "alerts",
    things: `applications/${application_id}/things/list`,
    devices: `applications/${application_id}/devices/list`,
    changeLog: "change-logs",
    invoices: "billing-management",
  }[tab];
  return `${root}/${id}/${suffix}`;
}

export const editPath = (root: string, id: number) => `${root}/${id}/details/address/edit`;

export const settingsPath = (root: string, id: number, application_id?: number) =>
  `${root}/${id}/applications/edit${application_id ? `?current_edit_id=${application_id}` : ""}`;

export const groupPath = (root: string, id: number) => `${root}/customer-group/${id}/details/view`;

export const addPath = (root: string, isQuick: boolean) =>
  `${root}/contacts/new${isQuick ? "?quick_add=true" : ""}`;
