export { buildMenus } from "./build";
