import { Badge } from "antd";

export const AntBadge = Badge;
