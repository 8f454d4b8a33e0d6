import { Layout } from "antd";
import { optimizable } from "./optimizable";

export const AntHeader = optimizable(Layout.Header);
