import { List } from "antd";
import { kitControl } from "@/kit/controls/kit-control";

export const AntListItem = kitControl(List.Item);
