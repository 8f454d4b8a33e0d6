import { Menu, type MenuProps } from "antd";
import { kitControl } from "./kitControl";
import { menuItems } from "./menuItems";

/** Takes its entries as `AntMenuItem` and `AntSubMenu` children or as `items`. */
export const AntMenu = kitControl(Menu, ({ children, ...rest }: MenuProps) => ({
  items: menuItems(children),
  ...rest,
}));
