import { Radio } from "antd";
import { kitControl } from "./kit-control";

export const AntRadioButton = kitControl(Radio.Button);
