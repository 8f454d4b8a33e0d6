import type { SubMenuProps } from "antd";

export type AntSubMenuProps = SubMenuProps;

/** A menu inside `AntMenu`, which reads it: alone it draws nothing. */
export const AntSubMenu = (_props: AntSubMenuProps) => null;
