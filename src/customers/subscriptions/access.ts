import { CustomerSpecificIds, inOwnerApplication, type PageProps } from "@/data/access";

export type Tab = "subscription" | "template";

type Viewer = Pick<PageProps, "application_id" | "logged_in_user_client_id" | "getViewAccess">;

const modules = { subscription: "SubscriptionManagement", template: "SubscriptionTemplateManagement" };
const rights = { view: "View", add: "Add", edit: "Edit" };

/** Only the platform owner's own people bill anybody. */
export function hasSubscriptionAccess(viewer: Viewer, action: keyof typeof rights, tab: Tab): boolean {
  const isStaff =
    inOwnerApplication(viewer) &&
    Number(viewer.logged_in_user_client_id) === CustomerSpecificIds.platformOwnerClient;
  if (tab === "subscription" && action !== "view" && !isStaff) return false;
  const module = modules[tab];
  return viewer.getViewAccess([`${module}:${module}`, `${module}:${rights[action]}`]);
}

export const tabsOf = (viewer: Viewer): Tab[] =>
  (["subscription", "template"] as const).filter(
    (tab) =>
      (tab === "subscription" || inOwnerApplication(viewer)) && hasSubscriptionAccess(viewer, "view", tab),
  );
