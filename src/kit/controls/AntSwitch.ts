import { Switch } from "antd";
import { kitControl } from "./kit-control";

export const AntSwitch = kitControl(Switch);
