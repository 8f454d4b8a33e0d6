import { Slider } from "antd";
import { kitControl } from "./kit-control";

export const AntSlider = kitControl(Slider);
