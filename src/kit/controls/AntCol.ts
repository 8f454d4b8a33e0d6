import { Col } from "antd";
import { kitControl } from "./kit-control";

export const AntCol = kitControl(Col);
