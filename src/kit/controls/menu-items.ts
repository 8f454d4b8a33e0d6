import type { ReactNode } from "react";
import type { MenuProps } from "antd";
import type { AntMenuItemProps } from "./AntMenuItem";
import { AntMenuItemGroup } from "./AntMenuItemGroup";
import { AntSubMenu, type AntSubMenuProps } from "./AntSubMenu";
import { elementsOf } from "./elements";

/** `AntMenuItem`, `AntSubMenu` and `AntMenuItemGroup` children as the control wants them. */
export function menuItems(children: ReactNode): NonNullable<MenuProps["items"]> {
  return elementsOf<AntMenuItemProps & AntSubMenuProps>(children).map(({ type, key, props }) => {
    const { children: content, title, ...entry } = props;
    if (type === AntMenuItemGroup) {
      return { ...entry, key, type: "group", label: title, children: menuItems(content) };
    }
    return type === AntSubMenu
      ? { ...entry, key, label: title, children: menuItems(content) }
      : { ...entry, key, label: content, title: typeof title === "string" ? title : undefined };
  }) as NonNullable<MenuProps["items"]>;
}
