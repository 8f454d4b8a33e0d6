import type { MenuItemProps } from "antd";

export type AntMenuItemProps = MenuItemProps;

/** One entry of `AntMenu`, which reads it: alone it draws nothing. */
export const AntMenuItem = (_props: AntMenuItemProps) => null;
