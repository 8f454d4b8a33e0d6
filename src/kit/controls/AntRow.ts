import { Row } from "antd";
import { kitControl } from "./kit-control";

export const AntRow = kitControl(Row);
