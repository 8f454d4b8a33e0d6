import { Checkbox } from "antd";

export const AntCheckboxGroup = Checkbox.Group;
