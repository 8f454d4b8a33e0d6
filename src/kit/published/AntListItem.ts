import { List } from "antd";
import { optimizable } from "./optimizable";

export const AntListItem = optimizable(List.Item);
