import type { AccessKey, MenuData, MenuEntry } from "@/data/access";
import { settings } from "@/data/settings";
import type { AccessState } from "../access/state";

/** What a menu builder adds to the root's state. */
export interface Menus {
  head_side_object_data: MenuData;
  /** Path segment of the application. */
  app_name: string;
}

/** Who knows the application under another name doesn't see the maker's. */
function logosOf({ is_white_label, isPellmora, client_logo, vendor_logo, customizations }: AccessState) {
  // The Pellmora brand has a light menu, and its logos also stand for its white-labelled customers.
  if (isPellmora) {
    return { non_collapse_logo: "./images/pellmora-logo.svg", collapse_logo: "./images/pellmora-mark.svg" };
  }
  return is_white_label
    ? { non_collapse_logo: client_logo || vendor_logo, collapse_logo: customizations?.favicon }
    : { non_collapse_logo: "./images/kelvra-logo-white.svg", collapse_logo: "./images/kelvra-mark.svg" };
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
      ...logosOf(access),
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
