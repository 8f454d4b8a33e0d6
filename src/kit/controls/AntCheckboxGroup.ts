import { Checkbox } from "antd";
import { kitControl } from "./kitControl";

export const AntCheckboxGroup = kitControl(Checkbox.Group);
