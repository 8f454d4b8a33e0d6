import { Badge } from "antd";
import { kitControl } from "./kit-control";

export const AntBadge = kitControl(Badge);
