import { Layout } from "antd";
import { optimizable } from "./optimizable";

export const AntContent = optimizable(Layout.Content);
