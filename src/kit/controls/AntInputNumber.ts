import { InputNumber } from "antd";
import { kitControl } from "./kitControl";

export const AntInputNumber = kitControl(InputNumber);
