import { Layout } from "antd";
import { optimizable } from "./optimizable";

export const AntFooter = optimizable(Layout.Footer);
