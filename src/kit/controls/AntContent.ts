import { Layout } from "antd";
import { kitControl } from "./kit-control";

export const AntContent = kitControl(Layout.Content);
