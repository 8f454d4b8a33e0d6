import type { ReactNode } from "react";
import { List, type ListProps } from "antd";
import { type KitProps, optimizable } from "./optimizable";

export const AntList = optimizable(List) as <Row>(props: ListProps<Row> & KitProps) => ReactNode;
