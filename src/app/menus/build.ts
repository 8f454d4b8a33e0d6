import type { MenuEntry } from "@/data/access";
import { pageSetOf, type PageSet } from "../access/customer-facts";
import type { AccessState } from "../access/state";
import { buildRoutes, isServed, type PageRoute } from "../routes";
import { buildGenericMenu } from "./generic";
import { accessMenuUpdate } from "./one-kind";
import type { Menus } from "./menu";
import { iotAccessMenuUpdate } from "./platform";
import { buildStoreMenu } from "./store";

const builders: Record<PageSet, (access: AccessState) => Menus> = {
  platform: iotAccessMenuUpdate,
  store: buildStoreMenu,
  generic: buildGenericMenu,
  oneKind: accessMenuUpdate,
};

/** Leaves out the pages that the user may not see. */
const servedEntries = (entries: MenuEntry[], routes: PageRoute[]): MenuEntry[] =>
  entries.flatMap((entry) => {
    if (!entry.submenu_items) return isServed(routes, entry.url) ? [entry] : [];
    const submenu_items = entry.submenu_items.filter((line) => isServed(routes, line.url));
    return submenu_items.length > 0 ? [{ ...entry, submenu_items }] : [];
  });

/** The menus of the signed-in user, with the entries that the user's routes serve. */
export function buildMenus(access: AccessState, isRentalStore?: boolean): Menus {
  const menus = builders[pageSetOf(access, isRentalStore)](access);
  const routes = buildRoutes(access, { isRentalStore });
  const { header, sider, mobile_menu } = menus.head_side_object_data.header_component;
  return {
    ...menus,
    head_side_object_data: {
      header_component: {
        header,
        sider: { ...sider, menu_items: servedEntries(sider.menu_items, routes) },
        mobile_menu: servedEntries(mobile_menu, routes),
      },
    },
  };
}
