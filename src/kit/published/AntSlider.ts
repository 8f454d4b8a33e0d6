import { Slider } from "antd";
import { kitControl } from "@/kit/controls/kit-control";

export const AntSlider = kitControl(Slider);
