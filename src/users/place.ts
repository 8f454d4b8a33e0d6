import type { PageProps } from "@/data/access";

export interface UsersPageProps extends PageProps {
  /** Inside customer management: whose users are shown. */
  customer_id?: number | string;
  /** 1 when that customer is a partner. */
  isTerVendor?: number;
  /** Users or roles have changed. */
  onChanged?(): void;
}

/** Whose users: the own staff of owner or partner, those of a customer, or the own in one application. */
export type Setting = "staff" | "customer" | "application";

/** What lies over the list. */
export type Opened =
  | { section: "users"; action: "list" | "add" }
  | { section: "users"; action: "view" | "edit"; id: number }
  | { section: "roles"; action: "list" | "add" }
  | { section: "roles"; action: "edit"; id: number };

export type AppChoice = number | "all";

export interface Place {
  setting: Setting;
  /** All before the section, such as "/kelvra-x"; empty for a customer's own pages. */
  prefix: string;
  customer_id?: number;
  /** What a customer's path names. */
  application: AppChoice;
  opened: Opened;
}

function openedBy([section, second, third]: string[]): Opened {
  const id = Number(second);
  if (section !== "users" && section !== "roles") return { section: "users", action: "list" };
  if (second === "add") return { section, action: "add" };
  if (third === "edit") return { section, action: "edit", id };
  return section === "users" && third === "view"
    ? { section, action: "view", id }
    : { section, action: "list" };
}

export function placeOf(pathname: string): Place {
  const parts = pathname.split("/");
  const at = parts.findIndex((part) => part === "user-management" || part === "customer-management");
  const prefix = parts.slice(0, at).join("/");
  if (parts[at] === "customer-management") {
    const [customer_id, , application, ...rest] = parts.slice(at + 1);
    return {
      setting: "customer",
      prefix,
      customer_id: Number(customer_id),
      application: Number(application) || "all",
      opened: openedBy(rest),
    };
  }
  const setting = ["/kelvra-x", "/iot-platform"].includes(prefix) ? "staff" : "application";
  return { setting, prefix, application: "all", opened: openedBy(parts.slice(at + 1)) };
}

export function pathOf({ prefix, customer_id }: Place, application: AppChoice, opened: Opened): string {
  const base = customer_id
    ? `${prefix}/customer-management/${customer_id}/applications/${application}`
    : `${prefix}/user-management`;
  if ("id" in opened) return `${base}/${opened.section}/${opened.id}/${opened.action}`;
  return `${base}/${opened.section}/${opened.action === "add" ? "add" : "view"}`;
}

export const territoryPathOf = ({ prefix, customer_id }: Place) =>
  `${prefix}/${customer_id ? `customer-management/${customer_id}` : "user-management"}/territory/view`;
