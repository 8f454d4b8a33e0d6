import { type PageProps, viewerOf } from "@/data/access";

export type Tab = "subscription" | "template";

type Viewer = Pick<PageProps, "application_id" | "logged_in_user_client_id" | "getViewAccess">;

const modules = { subscription: "SubscriptionManagement", template: "SubscriptionTemplateManagement" };
const rights = { view: "View", add: "Add", edit: "Edit" };

/** Only the platform owner's own people bill anybody. */
export function hasSubscriptionAccess(page: Viewer, action: keyof typeof rights, tab: Tab): boolean {
  const { side, isStaff } = viewerOf(page);
  if (tab === "subscription" && action !== "view" && !(side === "owner" && isStaff)) return false;
  const module = modules[tab];
  return page.getViewAccess([`${module}:${module}`, `${module}:${rights[action]}`]);
}

export const tabsOf = (page: Viewer): Tab[] =>
  (["subscription", "template"] as const).filter(
    (tab) =>
      (tab === "subscription" || viewerOf(page).side === "owner") && hasSubscriptionAccess(page, "view", tab),
  );

export const isTab = (name: string | undefined): name is Tab => name !== undefined && name in modules;

/** Whether the menu has "Billing". */
export const seesBilling = (page: Viewer) =>
  (["subscription", "template"] as const).some((tab) => hasSubscriptionAccess(page, "view", tab));
