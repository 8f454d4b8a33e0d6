import { Layout } from "antd";
import { optimizable } from "./optimizable";

export const AntLayout = optimizable(Layout);
