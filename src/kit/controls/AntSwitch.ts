import { Switch } from "antd";

export const AntSwitch = Switch;
