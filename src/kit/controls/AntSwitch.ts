import { Switch } from "antd";
import { kitControl } from "./kitControl";

export const AntSwitch = kitControl(Switch);
