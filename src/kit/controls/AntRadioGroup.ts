import { Radio } from "antd";

export const AntRadioGroup = Radio.Group;
