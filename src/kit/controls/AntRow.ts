import { Row } from "antd";

export const AntRow = Row;
