import type { ReactNode } from "react";
import type { CollapseProps } from "antd";

type Panel = NonNullable<CollapseProps["items"]>[number];

export interface AntPanelProps extends Omit<Panel, "key" | "label"> {
  header?: ReactNode;
}

/** One panel of `AntCollapse`, which reads it: alone it draws nothing. */
export const AntPanel = (_props: AntPanelProps) => null;
