import type { ReactNode } from "react";
import { List, type ListProps } from "antd";
import { kitControl, type KitProps } from "@/kit/controls/kit-control";

export const AntList = kitControl(List) as <Row>(props: ListProps<Row> & KitProps) => ReactNode;
