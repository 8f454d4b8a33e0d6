import { Fragment } from "react";
import { useHref } from "react-router";
import type { MenuData } from "@/data/access";
import { setUserZone } from "@/data/time";
import type { LayoutProps } from "../layout-props";
import { LoadedPage } from "../LoadedPage";
import { PageNotFound } from "../PageNotFound";
import { isServed, matchRoute, type PageRoute } from "../routes";
import { findCurrentEntry } from "./current-entry";
import { PageStart } from "./PageStart";

/** The user's first page, or where the menu begins for a user who may not see it. */
function homeOf(routes: PageRoute[], menus?: MenuData): string {
  const [first] = menus?.header_component.sider.menu_items ?? [];
  return isServed(routes, "/") || !first ? "/" : first.submenu_items?.[0]?.url || first.url;
}

function nameIn(menus: MenuData | undefined, routes: PageRoute[], pathname: string): string | undefined {
  const entries = menus?.header_component.sider.menu_items ?? [];
  const current = findCurrentEntry(entries, pathname, routes);
  const entry = entries.find(({ key }) => key === current?.key);
  return entry?.submenu_items?.find(({ key }) => key === current?.lineKey)?.name ?? entry?.page_name;
}

/** The page that the address names. */
export function CurrentPage({ routes, pageProps, location, history, access }: LayoutProps) {
  const home = useHref(homeOf(routes, access.head_side_object_data));
  const found = matchRoute(routes, location.pathname);
  if (!found) {
    // Behind a customer's page: the notifications can be opened here, too.
    setUserZone(pageProps.user_preferences.timezone);
    return (
      <PageNotFound
        home={home}
        is_white_label={access.is_white_label}
        customizations={access.customizations}
      />
    );
  }
  const props = { ...pageProps, ...found.route.props, location, history, match: found.match };
  return (
    <Fragment key={found.route.key}>
      <PageStart name={nameIn(access.head_side_object_data, routes, location.pathname)} />
      <LoadedPage name={found.route.key} page={props} />
    </Fragment>
  );
}
