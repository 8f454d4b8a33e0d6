import { Carousel } from "antd";
import { kitControl } from "./kit-control";

export const AntCarousel = kitControl(Carousel);
