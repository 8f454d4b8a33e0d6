import { Radio } from "antd";
import { optimizable } from "./optimizable";

export const AntRadio = optimizable(Radio);
