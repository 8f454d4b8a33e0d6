import { isPlainObject } from "es-toolkit";
import { type MenuEntry, viewerOf } from "@/data/access";
import type { AccessState } from "../access/state";
import { t } from "../texts/t";

/** Customers have their pages at the root; who looks at a customer's things has them further down. */
export const pathOf = (access: AccessState, page: string, place = "/dg-monitoring/") =>
  (viewerOf(access).isAtHome ? "/" : place) + page;

export const workOrders = (url: string): MenuEntry => ({
  key: "work-orders",
  translate_key: "work-orders",
  icon_type: "file-done",
  page_name: "Work Orders",
  url,
});

export const allReports = (access: AccessState): MenuEntry => ({
  key: "reports",
  icon_type: "file-text",
  page_name: t("reports"),
  name: "Reports",
  url: pathOf(access, "reports"),
});

/** The plan offers at least one report. */
export const reports = (access: AccessState): MenuEntry | false => {
  const offered = access.plan_description?.reports;
  return isPlainObject(offered) && Object.keys(offered).length > 0 && allReports(access);
};

export const things = (access: AccessState): MenuEntry => ({
  key: "thing",
  translate_key: "thing",
  icon_type: "apartment",
  page_name: "Thing Management",
  url: pathOf(access, "things"),
});

export const alerts = (access: AccessState): MenuEntry => ({
  key: "alerts",
  translate_key: "alerts",
  icon_type: "alert",
  page_name: "Alert Management",
  url: pathOf(access, "alerts"),
});

export const users = (access: AccessState): MenuEntry => ({
  key: "user-management",
  icon_type: "team",
  page_name: "User Management",
  url: pathOf(access, "user-management/users/view"),
});

export const notifications = (access: AccessState): MenuEntry => ({
  key: "Notifications",
  icon_type: "bell",
  page_name: t("notifications"),
  name: "Notifications",
  url: pathOf(access, "user-notifications"),
});
