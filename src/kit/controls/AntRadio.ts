import { Radio } from "antd";
import { kitControl } from "./kitControl";

export const AntRadio = kitControl(Radio);
