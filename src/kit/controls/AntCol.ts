import { Col } from "antd";
import { kitControl } from "./kitControl";

export const AntCol = kitControl(Col);
