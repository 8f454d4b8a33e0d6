import { Button } from "antd";

export const AntButton = Button;
