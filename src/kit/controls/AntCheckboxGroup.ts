import { Checkbox } from "antd";
import { kitControl } from "./kit-control";

export const AntCheckboxGroup = kitControl(Checkbox.Group);
