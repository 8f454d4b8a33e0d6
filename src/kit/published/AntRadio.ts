import { Radio } from "antd";
import { kitControl } from "@/kit/controls/kit-control";

export const AntRadio = kitControl(Radio);
