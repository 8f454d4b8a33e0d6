import { Carousel } from "antd";

export const AntCarousel = Carousel;
