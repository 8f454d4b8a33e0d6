import { Image } from "antd";
import { kitControl } from "./kit-control";

export const AntImage = kitControl(Image);
