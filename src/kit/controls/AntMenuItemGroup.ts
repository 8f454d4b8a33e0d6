import type { MenuItemGroupProps } from "antd/es/menu";

export type AntMenuItemGroupProps = MenuItemGroupProps;

/** Entries under a common title in `AntMenu`, which reads them: alone it draws nothing. */
export const AntMenuItemGroup = (_props: AntMenuItemGroupProps) => null;
