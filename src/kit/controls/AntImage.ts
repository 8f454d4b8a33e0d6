import { Image } from "antd";

export const AntImage = Image;
