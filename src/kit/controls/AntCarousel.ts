import { Carousel } from "antd";
import { kitControl } from "./kitControl";

export const AntCarousel = kitControl(Carousel);
