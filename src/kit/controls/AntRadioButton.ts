import { Radio } from "antd";

export const AntRadioButton = Radio.Button;
