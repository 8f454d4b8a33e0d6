import { Slider } from "antd";
import { optimizable } from "./optimizable";

export const AntSlider = optimizable(Slider);
