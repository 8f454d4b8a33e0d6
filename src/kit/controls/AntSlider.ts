import { Slider } from "antd";
import { kitControl } from "./kitControl";

export const AntSlider = kitControl(Slider);
