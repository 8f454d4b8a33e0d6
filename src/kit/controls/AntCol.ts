import { Col } from "antd";

export const AntCol = Col;
