export { buildMenus } from "./build";
export type { Menus } from "./menu";
