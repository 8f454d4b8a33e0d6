import { List } from "antd";
import { kitControl } from "./kit-control";

export const AntListItem = kitControl(List.Item);
