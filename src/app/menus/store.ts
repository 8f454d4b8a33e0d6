import type { MenuEntry } from "@/data/access";
import type { AccessState } from "../access/state";
import { menuData, type Menus } from "./menu";

const storeEntries: MenuEntry[] = [
  { key: "home", translate_key: "home", icon_type: "environment", page_name: "Home", url: "/store/home" },
  { key: "bookings", icon_type: "file-text", page_name: "Rides", url: "/store/bookings" },
  { key: "account", icon_type: "user", page_name: "Account", url: "/store/account" },
  { key: "help", icon_type: "message", page_name: "Help", url: "/store/help" },
];

export const buildStoreMenu = (access: AccessState): Menus => ({
  head_side_object_data: menuData(access, storeEntries, storeEntries),
  app_name: "rental-store",
});
