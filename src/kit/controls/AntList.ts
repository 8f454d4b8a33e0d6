import type { ReactNode } from "react";
import { List, type ListProps } from "antd";
import { kitControl, type KitProps } from "./kitControl";

export const AntList = kitControl(List) as <Row>(props: ListProps<Row> & KitProps) => ReactNode;
