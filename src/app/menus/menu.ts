import type { AccessKey, MenuData, MenuEntry } from "@/data/access";
import { settings } from "@/data/settings";
import type { AccessState } from "../access/state";

/** What a menu builder adds to the root's state. */
export interface Menus {
  head_side_object_data: MenuData;
  /** Path segment of the application. */
  app_name: string;
}

/** Header options and logos that all menus share, around the entries of one of them. */
export const menuData = (access: AccessState, side: MenuEntry[], phone: MenuEntry[]): MenuData => ({
  header_component: {
    header: {
      logo: access.client_logo,
      vendor_logo: access.vendor_logo,
      company_name: access.client_name,
      change_pass_link: settings.FORGOT_PASSWORD_URL,
      logout: true,
      preference: true,
    },
    sider: {
      menu_items: side,
      collapsible: true,
      // The Pellmora brand has a light menu.
      non_collapse_logo: access.isPellmora ? "./images/pellmora-logo.svg" : "./images/kelvra-logo-white.svg",
      collapse_logo: access.isPellmora ? "./images/pellmora-mark.svg" : "./images/kelvra-mark.svg",
    },
    mobile_menu: phone,
  },
});

/** Does a list hold a key, or any of several? */
export const holds = (list: AccessKey[] | undefined, ...keys: AccessKey[]) =>
  keys.some((key) => list?.includes(key));

/** Maintenance and fuel deliveries both come as work orders. */
export const workOrdersEnabled = (features?: AccessKey[]) =>
  holds(features, "ServiceManagement:ServiceManagement", "FuelManagement:FuelManagement");
