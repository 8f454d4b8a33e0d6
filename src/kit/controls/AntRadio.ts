import { Radio } from "antd";
import { kitControl } from "./kit-control";

export const AntRadio = kitControl(Radio);
