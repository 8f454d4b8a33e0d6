import { Rate } from "antd";

export const AntRate = Rate;
