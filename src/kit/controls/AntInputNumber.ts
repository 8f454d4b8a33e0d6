import { InputNumber } from "antd";
import { kitControl } from "./kit-control";

export const AntInputNumber = kitControl(InputNumber);
