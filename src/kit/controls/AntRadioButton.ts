import { Radio } from "antd";
import { kitControl } from "./kitControl";

export const AntRadioButton = kitControl(Radio.Button);
