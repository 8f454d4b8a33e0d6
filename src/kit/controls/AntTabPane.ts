import type { ReactNode } from "react";
import type { TabsProps } from "antd";

type Tab = NonNullable<TabsProps["items"]>[number];

export interface AntTabPaneProps extends Partial<Omit<Tab, "key" | "label">> {
  tab?: ReactNode;
}

/** One pane of `AntTabs`, which reads it: alone it draws nothing. */
export const AntTabPane = (_props: AntTabPaneProps) => null;
