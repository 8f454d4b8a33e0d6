import { Badge } from "antd";
import { kitControl } from "./kitControl";

export const AntBadge = kitControl(Badge);
