import { List } from "antd";
import { kitControl } from "./kitControl";

export const AntListItem = kitControl(List.Item);
