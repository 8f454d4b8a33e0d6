import { Menu, type MenuProps } from "antd";
import { kitControl } from "./kit-control";
import { menuItems } from "./menu-items";

/** Takes its entries as `AntMenuItem` and `AntSubMenu` children or as `items`. */
export const AntMenu = kitControl(Menu, ({ children, ...rest }: MenuProps) => ({
  items: menuItems(children),
  ...rest,
}));
