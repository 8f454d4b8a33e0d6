import { Row } from "antd";
import { kitControl } from "./kitControl";

export const AntRow = kitControl(Row);
